namespace Korvo.Core.Signals;

using Korvo.Social;

/// <summary>The player has reported a message. On this device only, another message replaces it.</summary>
public sealed class LocalReplaceChatMessageSignal(BaseChatMessage message) : IGameSignal
{
    public BaseChatMessage NewMessage => message;
}
