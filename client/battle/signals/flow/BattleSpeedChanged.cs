namespace Korvo.Battle.Messenger;

/// <summary>The battle is now shown at speed 1, 2 or 3.</summary>
public sealed class BattleSpeedChanged(int newSpeed) : IBattleSignal
{
    public readonly int NewSpeed = newSpeed;
}
