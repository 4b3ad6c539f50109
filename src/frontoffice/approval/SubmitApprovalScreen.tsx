/*
 * Shows a cart in two groups, over and within the discount limit, and sends the first group to a
 * manager. SubmitApprovalScreen only checks the route's params; CartForApproval splits the lines,
 * adds up the discount and gives both to useSubmitApproval. The flags which that hook returns
 * steer the submit button's words, icon, colour and whether it can be pressed.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import type { BucketItem } from '@/sales/cart/bucketItems';
import { roundedSumBy } from '@/ui/amounts/sums';
import { Figure } from '@/ui/cards/DetailCard';
import { onGround } from '@/ui/ink';
import { Button, Card } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { counted } from '@/ui/words';
import { common } from '../commonStyles';
import { Lines } from './Lines';
import { useSubmitApproval } from './useSubmitApproval';

const { semantic, text } = theme.colors;
/**
 * Shared by the cart's screen and the notice that there is no cart.
 */
const TITLE = 'Approval Required';

/** Sends a cart's discounts above the limit to a manager, before there is a quote. */
export function SubmitApprovalScreen() {
  const params = useRouteParams('SubmitApproval');
  const leave = useLeaveScreen();
  // A route name in a notice or an assistant's answer can lead here without a cart.
  if (Array.isArray(params?.bucketItems)) return <CartForApproval {...params} />;
  // The header's arrow and the notice's button both leave, as nothing can be done here without a
  // cart.
  return (
    <NoticeScreen title={TITLE} onBack={leave}>
      <Notice icon="cart-outline" title="No cart to submit" actionLabel="Go Back" onAction={leave} />
    </NoticeScreen>
  );
}

/**
 * A component of its own, so that its hooks run only once a cart is known to be there, and the
 * check above can return early without changing the order of hooks.
 */
function CartForApproval({
  bucketItems,
  total,
  sessionId,
}: {
  /**
   * The whole cart, not only the lines over the limit.
   */
  bucketItems: readonly BucketItem[];
  /**
   * Taken from the caller as it is, while the total discount is added up here.
   */
  total: number;
  /**
   * Without a session the cart is still shown, but useSubmitApproval refuses to send it.
   */
  sessionId?: string;
}) {
  const leave = useLeaveScreen();
  // Of five lines with two marked, those two are sent and counted in the subtitle, and the other
  // three are listed as within the limit.
  const overLimit = bucketItems.filter((item) => item.requiresApproval);
  // Covers every line, also those within the limit: 30 off a marked line and 5 off an unmarked one
  // make 35.
  const totalDiscount = roundedSumBy(bucketItems, (item) => item.discountAmount);
  // A failed try leaves submitted false, so the button can be pressed again. After a success it
  // stays disabled for this cart.
  const { submit, submitting, submitted } = useSubmitApproval({ overLimit, total, totalDiscount, sessionId });

  // FloatingScreen hands the scroll props and the inset to this function, and both must reach the
  // ScrollView. The action bar stands outside it, so the buttons stay in place while the cart
  // scrolls.
  return (
    <FloatingScreen
      title={TITLE}
      subtitle={`${counted(overLimit.length, 'item')} need manager approval`}
      onBack={leave}
    >
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView {...scrollProps} contentContainerStyle={contentInset}>
            <Card style={[common.card, common.row, styles.banner]}>
              <Ionicons name="information-circle" size={22} color={semantic.info} />
              <Text style={common.detail}>
                Some items have discounts exceeding your authorized limit. A manager must approve before
                checkout.
              </Text>
            </Card>
            <Lines overLimit items={overLimit} />
            <Lines items={bucketItems.filter((item) => !item.requiresApproval)} />
            <Card style={common.card}>
              <View style={common.spread}>
                <Text style={common.detail}>Items</Text>
                <Text style={common.detail}>{bucketItems.length}</Text>
              </View>
              <Figure label="Total Discount" amount={totalDiscount} color={semantic.danger} />
              <Figure sum label="Cart Total" amount={total} color={semantic.success} />
            </Card>
            {sessionId ? <Text style={styles.session}>Session: {sessionId.slice(0, 8)}...</Text> : null}
          </ScrollView>
          <BottomActionBar>
            <View style={[common.row, styles.buttons]}>
              <Button title="Back to Cart" variant="secondary" onPress={leave} style={styles.back} />
              <Button
                title={submitting ? 'Submitting...' : submitted ? 'Submitted' : 'Submit for Approval'}
                icon={
                  submitting ? (
                    <ActivityIndicator color={text.inverse} />
                  ) : (
                    <Ionicons name="send" size={12} color={text.inverse} />
                  )
                }
                disabled={submitting || submitted}
                onPress={submit}
                style={[styles.submit, (submitting || submitted) && styles.spent]}
              />
            </View>
          </BottomActionBar>
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * On a shared row the submit button takes twice as much of the spare width as the back button: of
 * 90 points, 60 against 30. spent is applied after submit and so replaces its warning colour.
 */
const styles = StyleSheet.create({
  banner: { backgroundColor: semantic.infoSoft },
  session: { textAlign: 'center', fontSize: theme.fontSize.xs, color: onGround.hint },
  buttons: { flexWrap: 'wrap' },
  back: { flexGrow: 1, paddingHorizontal: 4 },
  submit: { flexGrow: 2, flexShrink: 1, paddingHorizontal: 4, backgroundColor: semantic.warning },
  spent: { backgroundColor: text.secondary },
});
