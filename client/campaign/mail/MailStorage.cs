/*
 * Rebuilds the whole list on each update, then sorts it, which Newest relies on. Expiry is only
 * checked during an update, so a letter that expires later stays until the next one.
 */
namespace Korvo.Game.Mail;

using Korvo.Core.DataProvider;

/// <summary>The player's letters, newest first. Every update from the server creates new objects.</summary>
[DataRoot("MailStorage")]
public sealed class MailStorage(MailData.Factory mailDataFactory)
{
    public List<MailData> Mails { get; } = [];

    /// <summary>The newest unread letter; null if all are read.</summary>
    public MailData Newest => Mails.Find(mail => !mail.IsViewed);

    public bool IsAnyReward => Mails.Exists(mail => mail.ShowTakeRewardButton);
    public bool IsAnyRead => Mails.Exists(mail => mail.IsFullyViewed);

    public void UpdateData(List<MailDto> records)
    {
        Mails.Clear();
        // MailData reads the title and metadata without null checks, so incomplete records are
        // skipped. A null list empties the mailbox.
        foreach (var record in records?.Where(record => record is { Title: not null, Metadata: not null }) ?? [])
        {
            var mail = mailDataFactory.Create();
            mail.UpdateData(record);
            bool hasExpired = mail.ExpiresIn == 0;
            if (!hasExpired)
                Mails.Add(mail);
        }
        Mails.Sort();
    }

    /// <summary>
    /// Returns null for an unknown id.
    /// </summary>
    public MailData GetMail(string mailId) => Mails.Find(mail => mail.Id == mailId);

    [Unused]
    public void DeleteMail(string mailId) => Mails.Remove(GetMail(mailId));
}
