namespace Korvo.Core.Signals;

/// <summary>The server has confirmed the result of the forge's mini game.</summary>
/// <param name="itemTemplateId">The id of the item that the player has received.</param>
public sealed class MiniGameResultReceivedEvent(string itemTemplateId) : IGameSignal
{
    public readonly string ItemTemplateId = itemTemplateId;
}
