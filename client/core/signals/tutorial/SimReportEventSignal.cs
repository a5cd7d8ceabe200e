namespace Korvo.Core.Signals;

/// <summary>Names an event for the developer tools.</summary>
public sealed class SimReportEventSignal(string eventName) : IGameSignal
{
    public readonly string EventName = eventName;
}
