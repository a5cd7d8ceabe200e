namespace Korvo.Audio;

/// <summary>A parameter for playing a sound event. The value is a number or a label.</summary>
public sealed class PlayParameter
{
    public readonly string Name;
    public readonly float Value;
    public readonly string Label;

    public PlayParameter(string name, string label)
    {
        Name = name;
        Label = label;
    }

    public PlayParameter(string name, float value)
    {
        Name = name;
        Value = value;
    }

    public bool IsLabeled => !string.IsNullOrEmpty(Label);
}
