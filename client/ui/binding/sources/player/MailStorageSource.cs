namespace Korvo.UI;

using Korvo.Game.Mail;

/// <summary>"MailStorage": the player's letters.</summary>
public sealed class MailStorageSource(MailStorage mailStorage) : DataSource<MailStorage>(mailStorage);
