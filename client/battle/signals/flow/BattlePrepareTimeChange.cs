namespace Korvo.Battle.Messenger;

/// <summary>So many seconds of the preparation are left.</summary>
public sealed class BattlePrepareTimeChange(float time) : IBattleSignal
{
    public readonly float Time = time;
}
