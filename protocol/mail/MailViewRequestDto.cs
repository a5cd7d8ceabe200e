namespace Korvo.Remote;

/// <summary>Marks a letter as read. A letter that still contains a reward stays unread.</summary>
public sealed class MailViewRequestDto : RemoteRequest
{
    public string MailId;
}

public sealed class MailViewResultModel : RemoteModel
{
    public string MailId;
}

public sealed class MailDeleteViewedRequestDto : IdFirstRequest;

/// <summary>The reply with the number of unread letters.</summary>
public sealed class NotViewedMailsAmountCallback : RemoteModel
{
    public int UnopenedMailsAmount;

    [JsonIgnore]
    public bool IsHaveNotViewed => UnopenedMailsAmount > 0;
}
