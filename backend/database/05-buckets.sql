-- Files that belong to goods receipts and tasks.
insert into storage.buckets (id, name, public)
values ('documents', 'documents', false), ('task-attachments', 'task-attachments', false)
on conflict (id) do nothing;
