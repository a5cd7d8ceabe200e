namespace Korvo.Core.Signals;

/// <summary>The game changes to the city ("CITY") or to a battle (the name of its type).</summary>
public sealed class ChangeScreenSignal(string screenType) : IGameSignal
{
    public readonly string ScreenType = screenType;
}
