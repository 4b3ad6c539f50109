import type { ServerlessFunction } from '../service';

/** Called with the publishable key, which the gateway has checked. */
export const functions: Record<string, ServerlessFunction> = {};

/** Called with an employee's ID token, which each of these checks itself. */
export const employeeFunctions: Record<string, ServerlessFunction> = {};
