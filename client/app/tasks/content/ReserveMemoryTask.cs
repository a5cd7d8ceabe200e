namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Allocates memory step by step and releases it, so that later allocations are faster.</summary>
public sealed class ReserveMemoryTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    const long BytesPerMegabyte = 1 << 20;

    static readonly List<byte[]> _reserve = [];

    int _reserveAmount;
    float _timeToAllocate;
    double _startTime;
    double _elapsed;
    long _allocated;
    IDisposable _allocationTimer;

    /// <param name="reserveAmount">In megabytes.</param>
    /// <param name="timeToAllocate">In seconds.</param>
    public ReserveMemoryTask Init(int reserveAmount, float timeToAllocate)
    {
        _reserveAmount = reserveAmount;
        _timeToAllocate = timeToAllocate;
        return this;
    }

    public override void Start()
    {
        base.Start();
        _startTime = Clock.UnscaledTime;
        _elapsed = 0;
        _allocated = 0;
        _allocationTimer = Clock.Every(0, AllocateNextBlock); // A part of the reserve in every frame.
    }

    public override void Dispose()
    {
        base.Dispose();
        _allocationTimer?.Dispose();
        _reserve.Clear();
    }

    void AllocateNextBlock()
    {
        if (_elapsed >= _timeToAllocate)
        {
            Finish();
            return;
        }
        _elapsed = Math.Min(Clock.UnscaledTime - _startTime, _timeToAllocate);
        double megabytes = _reserveAmount * _elapsed / _timeToAllocate;
        long due = (long)(megabytes * BytesPerMegabyte);
        byte[] block = new byte[due - _allocated];
        // Writes to the memory, because the operating system only allocates memory that is used.
        Array.Fill(block, (byte)1);
        _reserve.Add(block);
        _allocated = due;
    }

    void Finish()
    {
        VantorLog.Log(
            LogCategory.INIT,
            FormattableString.Invariant($"Final allocated {_allocated} bytes in {_elapsed} seconds")
        );
        Dispose();
        GC.Collect();
        TaskComplete();
    }
}
