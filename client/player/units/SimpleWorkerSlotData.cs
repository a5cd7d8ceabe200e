namespace Korvo.Game.Player;

/// <summary>A seat for a worker in the town hall.</summary>
public sealed class SimpleWorkerSlotData
{
    /// <summary>Whether the seat is taken. The worker who sits there is free.</summary>
    public bool IsBusy;
    public WorkerUnit WorkerUnit;
}
