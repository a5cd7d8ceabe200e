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
    public List<ShortItemDto> RequirementsOr = [];
    public List<ShortItemDto> Price = [];

    /// <summary>A JSON document of its own, or empty; <see cref="TechnologyDetails"/> is read from it.</summary>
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
