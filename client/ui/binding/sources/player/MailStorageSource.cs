namespace Korvo.UI;

using Korvo.Game.Mail;

/// <summary>The data root "MailStorage": the player's mail.</summary>
public sealed class MailStorageSource(MailStorage mailStorage) : DataSource<MailStorage>(mailStorage);
