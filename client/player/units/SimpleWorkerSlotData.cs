namespace Korvo.Game.Player;

/// <summary>A slot for a worker in the town hall.</summary>
public sealed class SimpleWorkerSlotData
{
    public bool IsBusy;
    public WorkerUnit WorkerUnit;
}
