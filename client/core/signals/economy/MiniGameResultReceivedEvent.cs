namespace Korvo.Core.Signals;

/// <summary>The server has accepted what the player forged.</summary>
/// <param name="itemTemplateId">The item that he has got.</param>
public sealed class MiniGameResultReceivedEvent(string itemTemplateId) : IGameSignal
{
    public readonly string ItemTemplateId = itemTemplateId;
}
