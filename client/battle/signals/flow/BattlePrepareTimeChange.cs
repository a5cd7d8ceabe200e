namespace Korvo.Battle.Messenger;

/// <summary>The remaining seconds of the preparation have changed.</summary>
public sealed class BattlePrepareTimeChange(float time) : IBattleSignal
{
    public readonly float Time = time;
}
