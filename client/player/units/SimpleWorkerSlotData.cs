namespace Korvo.Game.Player;

/// <summary>A worker's place in the town hall.</summary>
public sealed class SimpleWorkerSlotData
{
    public bool IsBusy;
    public WorkerUnit WorkerUnit;
}
