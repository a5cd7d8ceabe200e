namespace Korvo.Social;

/// <summary>Whether there are unread messages. For several channels together, the highest value counts.</summary>
public enum NewMessagesState
{
    NoNewMessages = 0,
    HaveMutedNewMessages = 1,
    HaveNonMutesNewMessages = 2,
}
