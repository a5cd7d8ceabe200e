namespace Korvo.MiniGame;

/// <summary>Which stages the forging of an item has, and what to do in each of their steps.</summary>
public sealed class MiniGameStatesTemplateConfig
{
    public List<MiniGameItemStateTemplateConfig> _templates = [];

    /// <summary>The first one for an id that nobody knows.</summary>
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

/// <summary>One stage of a run, as the player sees it.</summary>
public sealed class MiniGameVisualState
{
    public string State = "";

    /// <summary>By the number that the scenario gives the step.</summary>
    public StatePart[] StatePart = [];
}

public sealed class StatePart
{
    public string StateDescriptionKey = "";
    public PlaceType PlaceToGlow;
    public MiniGameResourceGlowInstruction[] ResourceGlowInstructions = [];

    /// <summary>The description gives way to the stage's advice.</summary>
    public bool IsUseHint;
}

/// <summary>Outlines the pieces of one kind until they lie where they should.</summary>
public sealed class MiniGameResourceGlowInstruction
{
    public DraggedItemType ItemType;
    public PlaceType PlaceToDrop;
}
