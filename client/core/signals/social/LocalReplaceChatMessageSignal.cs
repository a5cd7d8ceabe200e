namespace Korvo.Core.Signals;

using Korvo.Social;

/// <summary>The player has reported a message, and sees something else in its place.</summary>
public sealed class LocalReplaceChatMessageSignal(BaseChatMessage message) : IGameSignal
{
    public BaseChatMessage NewMessage => message;
}
