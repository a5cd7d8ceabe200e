namespace Korvo.Core.Signals;

using Korvo.Social;

/// <summary>The player has reported a message. It is replaced by another one, only for him.</summary>
public sealed class LocalReplaceChatMessageSignal(BaseChatMessage message) : IGameSignal
{
    public BaseChatMessage NewMessage => message;
}
