namespace Korvo.Game.DTO;

using Korvo.Game.EconomicModifiers;

/// <summary>A modifier of the economy: which value it changes, by how much, and for how long.</summary>
public sealed class ModifierTemplateClientView
{
    public string Id;

    /// <summary>In seconds; 0 without an end.</summary>
    public int ActionDuration;
    public TargetScope TargetScope;
    public string TargetId;
    public ModifierTargetType TargetType;
    public ModifierMathType MathType;
    public MathGroup MathGroup;
    public double MathValue;
    public string VisualId;
    public string Label;
    public ModificatorCategory Category;

    /// <summary>How many scrolls with this modifier can be in use at a time.</summary>
    public int StackLimit;

    /// <summary>The level of the items that the modifier affects; 0 for all.</summary>
    public int TargetLevel;
}
