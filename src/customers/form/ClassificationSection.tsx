import { Text } from 'react-native';
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { loadSources, loadTags } from '../service/customerLookups';
import { CollapsibleSection, formStyles, OptionPicker } from './formParts';
import { TagsInput } from './TagsInput';
import type { CustomerForm } from './useCustomerForm';

const DEFAULT_CUSTOMER_SOURCES = [
  { value: 'walk_in', label: 'Walk-in' },
  { value: 'direct', label: 'Direct' },
  { value: 'referral', label: 'Referral' },
  { value: 'online', label: 'Online' },
  { value: 'phone', label: 'Phone' },
  { value: 'exhibition', label: 'Exhibition' },
  { value: 'social_media', label: 'Social' },
];

export function ClassificationSection({ form }: { form: CustomerForm }) {
  const { companyId = '' } = useAuth();
  const enabled = !!companyId;
  const ownSources = useRead({
    question: ['customer sources', companyId],
    read: () => loadSources(companyId),
    enabled,
  }).data;
  const offeredTags = useRead({
    question: ['customer tags', companyId],
    read: () => loadTags(companyId),
    enabled,
  }).data;
  const sources = ownSources?.length
    ? ownSources.map(({ key, label }) => ({ value: key, label }))
    : DEFAULT_CUSTOMER_SOURCES;
  const { tags, source } = form.values;

  return (
    <CollapsibleSection
      title="Classification"
      icon="🏷️"
      badge={tags.length > 0 && `${tags.length} tags`}
      {...form.section('classification')}
    >
      <TagsInput
        label="Tags"
        tags={tags}
        tagOptions={offeredTags}
        onTagsChange={(tags) => form.change({ tags })}
      />
      <Text style={formStyles.hint}>
        Status is set automatically from activity. To track someone as a Lead through the pipeline, use CRM →
        Leads instead.
      </Text>
      {form.isEdit ? (
        <>
          <OptionPicker
            label="Source"
            value={source}
            options={[sources.find(({ value }) => value === source) ?? { value: source, label: source }]}
          />
          <Text style={formStyles.hint}>Source is fixed once the customer is created.</Text>
        </>
      ) : (
        <OptionPicker
          label="Source"
          value={source}
          options={sources}
          onSelect={(source) => form.change({ source })}
        />
      )}
    </CollapsibleSection>
  );
}
