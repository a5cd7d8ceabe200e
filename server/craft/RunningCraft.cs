namespace Korvo.LocalServer;

/// <summary>A craft, a chain or a merge in its slot. Everything that it takes has been paid.</summary>
public sealed class RunningCraft
{
    /// <summary>All that the client knows of it.</summary>
    public required CraftDto Record;

    /// <summary>The work of an hour since the record was measured.</summary>
    public double Speed;

    /// <summary>Work that was bought beyond the stop of a chain. It counts when the chain goes on.</summary>
    public float WorkAhead;

    /// <summary>In percent, as it was when the merge began.</summary>
    public int MergeChance;

    /// <summary>The recipes that a chain makes before its own, one for each run.</summary>
    public List<string> Steps = [];

    /// <summary>What the steps make beyond what is needed.</summary>
    public List<ShortItemDto> Surplus = [];

    /// <summary>What goes into the last craft of a chain. Who ends the chain at its stop gets it instead.</summary>
    public List<ShortItemDto> LastIngredients = [];

    public bool HasStop() => Record.IntermediateProgressNeed < Record.TotalProgressNeed;
}
