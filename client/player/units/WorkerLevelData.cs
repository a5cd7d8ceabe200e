namespace Korvo.Game.Player;

using Korvo.Game.DTO;

/// <summary>One skill of a worker and how far he has come in it.</summary>
public sealed class WorkerLevelData
{
    public WorkerParamType ParamType;
    public int Level, Exp, ExpNeed;

    public float ExpPercent => (float)Exp / Math.Max(ExpNeed, 1);
    public string ExpText => $"{Exp} / {ExpNeed}";
}
