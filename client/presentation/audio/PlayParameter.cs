namespace Korvo.Audio;

/// <summary>Makes one play of an event differ from the others: by a number or by a name.</summary>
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
