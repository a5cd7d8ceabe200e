namespace Korvo.App;

/// <summary>The value of one setting; each setting uses one of the four slots.</summary>
public sealed class SettingsValue
{
    public bool BoolValue;
    public int IntValue;
    public float FloatValue;
    public string StringValue;
}
