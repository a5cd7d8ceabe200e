namespace Korvo.LocalServer;

/// <summary>A craft, chain or merge in a slot. Its ingredients have already been paid.</summary>
public sealed class RunningCraft
{
    /// <summary>The data that the client gets about this craft.</summary>
    public required CraftDto Record;

    /// <summary>The work per hour since <see cref="CraftDto.ProgressTime"/>.</summary>
    public double Speed;

    /// <summary>The work after a chain's stop that the player has already paid for.</summary>
    public float WorkAhead;

    /// <summary>The chance of success in percent, as it was at the start of the merge.</summary>
    public int MergeChance;

    /// <summary>The ids of the recipes that a chain crafts before the last one, some of them repeatedly.</summary>
    public List<string> Steps = [];

    /// <summary>Items from the steps that the chain does not need.</summary>
    public List<ShortItemDto> Surplus = [];

    /// <summary>The ingredients for a chain's last craft. The player gets them if he ends it at its stop.</summary>
    public List<ShortItemDto> LastIngredients = [];

    public bool HasIntermediateStop() => Record.IntermediateProgressNeed < Record.TotalProgressNeed;
}
