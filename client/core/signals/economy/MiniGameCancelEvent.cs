namespace Korvo.Core.Signals;

/// <summary>The player has left the forge before his piece was done.</summary>
/// <param name="isCraftStarted">It is made in a slot instead.</param>
/// <param name="templateId">The recipe.</param>
public sealed class MiniGameCancelEvent(bool isCraftStarted, string templateId) : IGameSignal
{
    public readonly bool isCraftStarted = isCraftStarted;
    public readonly string TemplateId = templateId;
}
