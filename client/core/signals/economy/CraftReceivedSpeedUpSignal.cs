namespace Korvo.Core.Signals;

/// <summary>The craft of this item was sped up.</summary>
public sealed class CraftReceivedSpeedUpSignal(string itemTemplateId) : IGameSignal
{
    public readonly string ItemTemplateId = itemTemplateId;
}
