/*
 * Shows a rating as five stars and reports the number of the one that is tapped; the caller keeps
 * the value.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { AMBER } from '@/ui/cards/inks';
import { chosenState } from '@/ui/chosenState';
import { theme } from '@/ui/theme';

interface RatingStarsProps {
  rating: number;
  disabled: boolean;
  onRate: (rating: number) => void;
}

/**
 * Stars up to the rating are filled, but only the exact one is marked as chosen: at 3, stars 1 to
 * 3 are filled and star 3 is chosen. At 0 none is.
 */
export const RatingStars = ({ rating, disabled, onRate }: RatingStarsProps) => (
  <View style={cardStyles.pair}>
    {[1, 2, 3, 4, 5].map((star) => (
      <Pressable
        key={star}
        accessibilityRole="button"
        accessibilityLabel={`Rate ${star} of 5`}
        {...chosenState(star === rating)}
        hitSlop={6}
        disabled={disabled}
        onPress={() => onRate(star)}
      >
        <Ionicons
          name={rating >= star ? 'star' : 'star-outline'}
          size={30}
          color={rating >= star ? AMBER : theme.colors.text.muted}
        />
      </Pressable>
    ))}
  </View>
);
