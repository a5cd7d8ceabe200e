namespace Korvo.CityTraffic;

/// <summary>A gesture that a citizen makes while standing or walking.</summary>
public sealed class CustomAnim
{
    public CustomAnimType Type;
    public string Trigger;
    public TwoValueRandom StartDelay;
}

/// <summary>When a gesture is made.</summary>
public enum CustomAnimType
{
    Idle,
    Walk,
}
