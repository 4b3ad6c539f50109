import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { FilterChips } from '@/ui/list/FilterChips';
import { ReadList } from '@/ui/list/ReadList';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { AddButton } from '@/ui/screen/AddButton';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useAddButtonBottom } from '@/ui/screen/useAddButtonBottom';
import { DocumentRow } from './DocumentRow';
import { documentsOf, INBOX_TABS, type InboxTab, inboxChips, inboxSubtitle } from './inboxTabs';
import { useDocumentInbox } from './useDocumentInbox';
import { useRowsInReach } from './useRowsInReach';

/** The scanned papers, and how far the backend has come with each. */
export function DocumentInboxScreen() {
  const { companyId = '' } = useAuth();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const floor = useAddButtonBottom();
  const { documents, loadDocuments, actions } = useDocumentInbox(companyId);
  const [tab, setTab] = useState<InboxTab>('all');
  const { screenful, reach, onViewableItemsChanged } = useRowsInReach();
  const capture = () => navigation.navigate('DocumentCapture');
  const { data } = documents;

  if (!companyId)
    return (
      <NoticeScreen title="Document Inbox" onBack={leave}>
        <Notice icon="business-outline" title="Please select a company" />
      </NoticeScreen>
    );
  return (
    <FloatingScreen
      title="Document Inbox"
      subtitle={data && inboxSubtitle(data)}
      onBack={leave}
      actions={<FloatingHeaderAction icon="camera-outline" label="Capture document" onPress={capture} />}
    >
      {(frame) => (
        <>
          <ReadList
            frame={frame}
            read={documents}
            onRefresh={() => loadDocuments()}
            initialNumToRender={screenful}
            onViewableItemsChanged={onViewableItemsChanged}
            windowSize={2}
            data={documentsOf(tab, data ?? [])}
            renderItem={({ item, index }) => (
              <DocumentRow document={item} withPicture={index < reach} actions={actions} />
            )}
            head={<FilterChips chips={inboxChips(data ?? [])} selected={tab} onSelect={setTab} />}
            empty={
              <Notice
                icon="folder-open-outline"
                title="No Documents"
                message={INBOX_TABS[tab].empty}
                actionLabel="Capture Document"
                onAction={tab === 'all' ? capture : undefined}
              />
            }
            failedTitle="Couldn't load documents"
            ListFooterComponent={<View style={styles.underButton} />}
          />
          <AddButton label="New document" bottom={floor} onPress={capture} />
        </>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({ underButton: { height: 60 } });
