namespace Korvo.Core.Signals;

using Korvo.Game.Player;

/// <summary>The player has got a new hero. If there are several, the signal contains the last one.</summary>
public sealed class NewHeroAddedSignal(PlayerUnit newUnit) : IGameSignal
{
    public readonly PlayerUnit NewUnit = newUnit;
}
