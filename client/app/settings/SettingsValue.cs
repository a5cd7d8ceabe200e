namespace Korvo.App;

/// <summary>The value of a setting. Each setting uses only one of the four fields.</summary>
public sealed class SettingsValue
{
    public bool BoolValue;
    public int IntValue;
    public float FloatValue;
    public string StringValue;
}
