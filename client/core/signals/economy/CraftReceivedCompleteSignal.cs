namespace Korvo.Core.Signals;

/// <summary>A crafted item was collected.</summary>
public sealed class CraftReceivedCompleteSignal(string itemTemplateId) : IGameSignal
{
    public readonly string ItemTemplateId = itemTemplateId;
}
