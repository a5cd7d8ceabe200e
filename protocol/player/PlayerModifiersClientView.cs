namespace Korvo.Game.DTO;

/// <summary>The modifiers of the player's economy, for example from boosts, technologies and events.</summary>
public sealed class PlayerModifiersClientView
{
    public List<ModifierDto> modifiers;
}

public sealed class ModifierDto
{
    public string UUID;
    public string TemplateId;
    public long StartTime;

    /// <summary>In Unix seconds. Equal to the start if the modifier has no end.</summary>
    public long EndTime;
    public double MathValue;
}
