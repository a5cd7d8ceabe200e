namespace Korvo.Core.Signals;

/// <summary>The player has left the forge's mini game before the end.</summary>
/// <param name="isCraftStarted">Whether the item is crafted in a slot instead.</param>
/// <param name="templateId">The id of the recipe.</param>
public sealed class MiniGameCancelEvent(bool isCraftStarted, string templateId) : IGameSignal
{
    public readonly bool isCraftStarted = isCraftStarted;
    public readonly string TemplateId = templateId;
}
