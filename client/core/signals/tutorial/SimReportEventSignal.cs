namespace Korvo.Core.Signals;

/// <summary>Reports an event to the developer tools.</summary>
public sealed class SimReportEventSignal(string eventName) : IGameSignal
{
    public readonly string EventName = eventName;
}
