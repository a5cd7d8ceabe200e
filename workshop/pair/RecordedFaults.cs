namespace Korvo.Workshop;

using Korvo.Engine;

/// <summary>Collects the errors that the engine reports, so that a test can expect them.</summary>
public sealed class RecordedFaults : List<string>
{
    public RecordedFaults()
    {
        Faults.Reset();
        Faults.Reported += (error, during) => Add($"{during}: {error.Message}");
    }
}
