/*
 * Lays out the cards below the header in a fixed order, from one set of figures that is already
 * loaded. Modules decide which cards exist, and access decides which of them lead somewhere. The
 * period's dates travel with most links, so that the opened list can cover the same span as the
 * figure that was pressed.
 */
import type { CrmOverviewStats } from '../overview/overview';
import type { SummaryPeriod } from '../overview/periods';
import { Funnel, Payments, Sentiment, Sources } from './figureCards';
import { KpiTiles } from './KpiTiles';
import { RecentInquiries, UpcomingFollowups } from './listCards';
import { SectionCard } from './SectionCard';
import { useLink } from './useLink';

interface PanelsProps {
  figures: CrmOverviewStats;
  period: SummaryPeriod;
  currency: string;
  /**
   * Sales brings the quote and order cards, crm the sources and the recent inquiries. Visits,
   * sentiment and follow-ups are shown whatever the modules.
   */
  hasModule: (id: string) => boolean;
}

export function Panels({
  figures,
  period: { from, to, periodLabel, compareLabel },
  currency,
  hasModule,
}: PanelsProps) {
  // Gives undefined for a route the role may not open. The card then loses its chevron and its
  // button but keeps its figures.
  const link = useLink();
  // Leaves out compareLabel, which serves the wording on this screen and is no part of what the
  // lists receive. The link to the reviews carries no period at all.
  const inPeriod = { from, to, periodLabel };
  const { visit_to_purchase: visits, quote_to_order: quotes } = figures;
  return (
    <>
      <KpiTiles kpis={figures.kpis} currency={currency} compareLabel={compareLabel} hasModule={hasModule} />
      <SectionCard
        icon="storefront-outline"
        tint="green"
        title="Visit to Purchase"
        onPress={link('Sessions', inPeriod)}
      >
        <Funnel from={['Total Visits', visits.visits]} to={['Purchased', visits.purchased]} />
      </SectionCard>
      {hasModule('sales') && (
        <>
          <SectionCard
            icon="document-text-outline"
            tint="blue"
            title="Quote to Order"
            onPress={link('Quotes', inPeriod)}
          >
            <Funnel from={['Total Quotes', quotes.quotes]} to={['Converted to Order', quotes.converted]} />
          </SectionCard>
          <SectionCard
            icon="cart-outline"
            tint="green"
            title="Orders & Payments"
            onPress={link('Orders', inPeriod)}
          >
            <Payments {...figures.orders_payments} />
          </SectionCard>
        </>
      )}
      {hasModule('crm') && (
        <SectionCard
          icon="chatbubble-ellipses-outline"
          tint="blue"
          title="Inquiries by Source"
          onPress={link('Leads', inPeriod)}
        >
          <Sources {...figures.inquiries_by_source} />
        </SectionCard>
      )}
      <SectionCard icon="star" tint="amber" title="Online Sentiment" onPress={link('Reviews')}>
        <Sentiment {...figures.sentiment} compareLabel={compareLabel} />
      </SectionCard>
      {hasModule('crm') && <RecentInquiries inquiries={figures.recent_inquiries} />}
      <UpcomingFollowups followups={figures.upcoming_followups} pending={figures.pending_followup_count} />
    </>
  );
}
