namespace Korvo.Social;

/// <summary>Whether there are unread messages. Several channels together have the highest of their values.</summary>
public enum NewMessagesState
{
    NoNewMessages = 0,
    HaveMutedNewMessages = 1,
    HaveNonMutesNewMessages = 2,
}
