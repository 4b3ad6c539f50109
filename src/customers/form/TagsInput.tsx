import { useState } from 'react';
import { Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { Chip } from '@/ui/fields/Chip';
import { TextField } from '@/ui/fields/TextField';
import type { CustomerTagRecord } from '../records';
import { formStyles } from './formParts';
import { tagGroups, withCustomTag } from './tagGroups';

interface TagsInputProps {
  label: string;
  tags: string[];
  tagOptions?: readonly CustomerTagRecord[];
  onTagsChange: (tags: string[]) => void;
}

/** The company's tags to choose from, and a field for one's own. */
export function TagsInput({ label, tags, tagOptions = [], onTagsChange }: TagsInputProps) {
  const [text, setText] = useState('');
  const custom = tags.filter((tag) => !tagOptions.some(({ name }) => name === tag));
  const toggle = (name: string) =>
    onTagsChange(tags.includes(name) ? tags.filter((tag) => tag !== name) : [...tags, name]);
  const add = () => {
    onTagsChange(withCustomTag(tags, text, tagOptions));
    setText('');
  };
  return (
    <View style={formStyles.group}>
      <Text style={formStyles.label}>{label}</Text>
      {tagGroups(tagOptions).map(({ heading, options }) => (
        <View key={heading} style={formStyles.group}>
          <Text style={formStyles.hint}>{heading}</Text>
          <View style={formStyles.chips}>
            {options.map(({ name, icon, color }) => (
              <Chip
                key={name}
                label={icon ? `${icon} ${name}` : name}
                color={color || undefined}
                iconAfter={tags.includes(name) ? 'checkmark' : undefined}
                chosen={tags.includes(name)}
                onPress={() => toggle(name)}
              />
            ))}
          </View>
        </View>
      ))}
      <TextField
        accessibilityLabel="Add custom tag"
        placeholder="Add custom tag..."
        autoCapitalize="none"
        returnKeyType="done"
        value={text}
        onChangeText={setText}
        onSubmitEditing={add}
        trailing={text ? <IconButton look="soft" icon="add" label="Add tag" onPress={add} /> : null}
      />
      {custom.length > 0 && (
        <View style={formStyles.chips}>
          {custom.map((tag) => (
            <Chip
              key={tag}
              label={tag}
              spoken={`Remove ${tag}`}
              iconAfter="close"
              chosen
              onPress={() => toggle(tag)}
            />
          ))}
        </View>
      )}
    </View>
  );
}
