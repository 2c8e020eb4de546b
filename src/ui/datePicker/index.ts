export { DatePickerBottomSheet, type DatePickerHandle } from './DatePickerBottomSheet';
