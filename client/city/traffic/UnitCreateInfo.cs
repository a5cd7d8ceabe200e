namespace Korvo.CityTraffic;

/// <summary>The data for creating a walking unit.</summary>
public sealed class UnitCreateInfo
{
    public WalkingUnitType Type;

    /// <summary>The id of the citizen or hero; empty for a stranger.</summary>
    public string UnitId = "";

    /// <summary>Model strings. In the town, units are shown without weapons.</summary>
    public string Visual,
        VisualWithoutWeapon;
    public string AnimatorOverrideName;
    public float MoveSpeed = 1.35f;
    public bool IgnoreQualitySettings;
    public bool IsCourier;

    /// <summary>Null for a random route.</summary>
    public CustomPath CustomPath;
    public CustomAnim[] CustomAnims;
}

public enum WalkingUnitType
{
    /// <summary>A passer-by.</summary>
    Standard = 0,
    Citizen = 1,
}
