namespace Korvo.Core.Signals;

/// <summary>The server has confirmed the start of a craft.</summary>
public sealed class CraftStartedSignal(string craftId) : IGameSignal
{
    public readonly string CraftId = craftId;
}
