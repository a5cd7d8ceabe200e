namespace Korvo.CityTraffic;

/// <summary>What a walker is made from.</summary>
public sealed class UnitCreateInfo
{
    public WalkingUnitType Type;

    /// <summary>The id of a citizen or a hero; empty for a stranger.</summary>
    public string UnitId = "";

    /// <summary>Model strings. Nobody carries a weapon in town.</summary>
    public string Visual,
        VisualWithoutWeapon;
    public string AnimatorOverrideName;
    public float MoveSpeed = 1.35f;
    public bool IgnoreQualitySettings;
    public bool IsCourier;

    /// <summary>Null to be given one.</summary>
    public CustomPath CustomPath;
    public CustomAnim[] CustomAnims;
}

public enum WalkingUnitType
{
    /// <summary>A passer-by.</summary>
    Standard = 0,
    Citizen = 1,
}
