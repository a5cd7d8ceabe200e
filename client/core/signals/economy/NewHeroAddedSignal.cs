namespace Korvo.Core.Signals;

using Korvo.Game.Player;

/// <summary>The player has a new hero; if there are several at once, the last of them.</summary>
public sealed class NewHeroAddedSignal(PlayerUnit newUnit) : IGameSignal
{
    public readonly PlayerUnit NewUnit = newUnit;
}
