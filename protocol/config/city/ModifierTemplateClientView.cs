namespace Korvo.Game.DTO;

using Korvo.Game.EconomicModifiers;

/// <summary>An economic modifier: a number of the economy that it changes, how and for how long.</summary>
public sealed class ModifierTemplateClientView
{
    public string Id;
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
    public int StackLimit;
    public int TargetLevel;
}
