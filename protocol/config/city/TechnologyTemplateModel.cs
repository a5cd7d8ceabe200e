namespace Korvo.Game.DTO;

/// <summary>One level of a technology.</summary>
public sealed class TechnologyTemplateModel
{
    public TechNodeType TechNodeType;
    public FactionType Fraction;
    public string Id;
    public string VisualId;
    public bool Root;
    public int Level;
    public List<ShortItemDto> Requirements = [];

    /// <summary>The player must meet at least one of these requirements.</summary>
    public List<ShortItemDto> RequirementsOr = [];
    public List<ShortItemDto> Price = [];

    /// <summary>The JSON of <see cref="TechnologyDetails"/>; can be empty.</summary>
    public string MetaData;

    public TechnologyDetails TechnologyDetails;
}

/// <summary>How a technology relates to the factions.</summary>
public enum TechNodeType
{
    Empty,
    FactionRoot,
    WithoutFaction,
    Faction,
}
