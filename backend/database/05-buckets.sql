-- Files that belong to goods receipts and tasks.
insert into storage.buckets (id, name, public)
values ('documents', 'documents', false), ('task-attachments', 'task-attachments', false)
on conflict (id) do nothing;

-- A hosted project refuses every upload that no policy allows. The app sends the publishable key alone, so it comes as `anon`.
create policy app_files on storage.objects to anon using (bucket_id in ('documents', 'task-attachments'));
