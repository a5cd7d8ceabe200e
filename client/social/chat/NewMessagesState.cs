namespace Korvo.Social;

/// <summary>Whether something is unread. Of several states together the highest counts.</summary>
public enum NewMessagesState
{
    NoNewMessages = 0,
    HaveMutedNewMessages = 1,
    HaveNonMutesNewMessages = 2,
}
