namespace Korvo.Settings;

using System.Numerics;
using Korvo.Settings.Content;

/// <summary>The points of a hero's body to which things are bound, and the bones that carry them.</summary>
[Unused]
public sealed class HeroTemplateSettings
{
    public List<BodyPointSetting> BodyBindPoints = [];
}

/// <summary>One point of the body.</summary>
[Unused]
public sealed class BodyPointSetting : ISearchable, IShowable
{
    public string PointName;
    public string[] BonesName = [];
    public AdditionalChildrenData AdditionalChildren;

    public string[] ReturnStringArray() => [PointName.ToLowerInvariant(), .. BonesName];

    public string[] ReturnPropertyNames() => ["PointName", "BoneName"];
}

/// <summary>Where a child of the point sits.</summary>
public sealed class AdditionalChildrenData
{
    public bool UseChildren;
    public Vector3 Position;
    public Vector3 Rotation;
    public Vector3 Scale = Vector3.One;
}
