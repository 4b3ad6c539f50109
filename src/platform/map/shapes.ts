import { Children, isValidElement, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { Coordinate } from '../location/position';
import type { CircleProps, MarkerProps, PolylineProps } from './MapView.types';

interface Point {
  lat: number;
  lng: number;
}

interface Look {
  label?: string;
  color?: string;
}

export interface Shapes {
  markers: (Point & Look)[];
  line: Point[];
  circles: (Point & Omit<CircleProps, 'center' | 'strokeWidth'>)[];
}

/** Reads the markers, lines and circles among a map's children, for the map in a web page. */
export function shapesIn(children: ReactNode): Shapes {
  const shapes: Shapes = { markers: [], line: [], circles: [] };
  for (const props of propsOf<Partial<MarkerProps & PolylineProps & CircleProps>>(children)) {
    const { coordinate, coordinates, center, radius, fillColor, strokeColor, fillOpacity } = props;
    for (const point of located(coordinate)) shapes.markers.push({ ...point, ...lookOf(props.children) });
    for (const point of coordinates?.flatMap(located) ?? []) shapes.line.push(point);
    for (const point of located(center))
      if (radius) shapes.circles.push({ ...point, radius, fillColor, strokeColor, fillOpacity });
  }
  return shapes;
}

const propsOf = <Props>(children: ReactNode): Props[] =>
  Children.toArray(children).flatMap((child) => (isValidElement<Props>(child) ? [child.props] : []));

/** Skips coordinates of 0, which stand for an address that was never looked up. */
const located = (point?: Coordinate): Point[] =>
  point?.latitude && point.longitude ? [{ lat: point.latitude, lng: point.longitude }] : [];

function lookOf(content: ReactNode): Look {
  const look: Look = {};
  for (const view of propsOf<{ style?: StyleProp<ViewStyle>; children?: ReactNode }>(content)) {
    const color = StyleSheet.flatten(view.style)?.backgroundColor;
    if (typeof color === 'string') look.color = color;
    for (const child of Children.toArray(view.children)) {
      const text = isValidElement<{ children?: ReactNode }>(child) ? child.props.children : child;
      if (typeof text === 'string' || typeof text === 'number') look.label = String(text);
    }
  }
  return look;
}
