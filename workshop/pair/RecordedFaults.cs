namespace Korvo.Workshop;

using Korvo.Engine;

/// <summary>Catches what the engine reports, for tests that expect failures.</summary>
public sealed class RecordedFaults : List<string>
{
    public RecordedFaults()
    {
        Faults.Reset();
        Faults.Reported += (error, during) => Add($"{during}: {error.Message}");
    }
}
