namespace Korvo.Core.Signals;

/// <summary>The game switches to the city or to a battle.</summary>
/// <param name="screenType">"CITY", or the name of the battle type.</param>
public sealed class ChangeScreenSignal(string screenType) : IGameSignal
{
    public readonly string ScreenType = screenType;
}
