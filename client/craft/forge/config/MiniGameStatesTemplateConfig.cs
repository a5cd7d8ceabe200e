namespace Korvo.MiniGame;

/// <summary>The stages for forging an item, and the instructions for each step.</summary>
public sealed class MiniGameStatesTemplateConfig
{
    public List<MiniGameItemStateTemplateConfig> _templates = [];

    /// <summary>Returns the first template if the id is unknown.</summary>
    public MiniGameItemStateTemplateConfig GetTemplateById(string templateId)
    {
        int found = _templates.FindIndex(template => template.TemplateId == templateId);
        return found >= 0 ? _templates[found] : _templates.FirstOrDefault();
    }
}

public struct MiniGameItemStateTemplateConfig
{
    public string TemplateId;
    public List<MiniGameVisualState> States;
}

/// <summary>A stage of a run, as it is shown to the player.</summary>
public sealed class MiniGameVisualState
{
    public string State = "";

    /// <summary>The steps, by the index that the scenario reports.</summary>
    public StatePart[] StatePart = [];
}

public sealed class StatePart
{
    public string StateDescriptionKey = "";
    public PlaceType PlaceToGlow;
    public MiniGameResourceGlowInstruction[] ResourceGlowInstructions = [];

    /// <summary>Whether the stage's hint replaces the description after a moment.</summary>
    public bool IsUseHint;
}

/// <summary>Outlines the items of one type until they are in the right place.</summary>
public sealed class MiniGameResourceGlowInstruction
{
    public DraggedItemType ItemType;
    public PlaceType PlaceToDrop;
}
