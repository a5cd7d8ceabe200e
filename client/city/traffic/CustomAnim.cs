namespace Korvo.CityTraffic;

/// <summary>An extra animation that a citizen plays while standing or walking.</summary>
public sealed class CustomAnim
{
    public CustomAnimType Type;
    public string Trigger;
    public TwoValueRandom StartDelay;
}

/// <summary>The state in which an extra animation is played.</summary>
public enum CustomAnimType
{
    Idle,
    Walk,
}
