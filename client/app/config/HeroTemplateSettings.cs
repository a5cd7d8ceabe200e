namespace Korvo.Settings;

using System.Numerics;
using Korvo.Settings.Content;

/// <summary>The bind points of a hero's body, and the bones to which they belong.</summary>
[Unused]
public sealed class HeroTemplateSettings
{
    public List<BodyPointSetting> BodyBindPoints = [];
}

[Unused]
public sealed class BodyPointSetting : ISearchable, IShowable
{
    public string PointName;
    public string[] BonesName = [];
    public AdditionalChildrenData AdditionalChildren;

    public string[] ReturnStringArray() => [PointName.ToLowerInvariant(), .. BonesName];

    public string[] ReturnPropertyNames() => ["PointName", "BoneName"];
}

/// <summary>The position of an object that is attached to a bind point.</summary>
public sealed class AdditionalChildrenData
{
    public bool UseChildren;
    public Vector3 Position;
    public Vector3 Rotation;
    public Vector3 Scale = Vector3.One;
}
