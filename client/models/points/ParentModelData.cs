namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Settings;

/// <summary>
/// The bind points of a body. The object into which a model is loaded also has this component, with the same list.
/// </summary>
public class ParentModelData : Component, IRetargetComponent
{
    /// <summary>
    /// Whether <see cref="DummyFakeGhostUnitController"/> scales the model. The template of a body can change this.
    /// </summary>
    bool _isGetScaleFromDummy = true;

    [Authored]
    public List<BindPointData> BindPoints = [];

    public event Action OnRetarget;

    /// <summary>True from the first time that the object is active until it is destroyed.</summary>
    public virtual bool IsAvailable { get; private set; }
    public bool IsGetScaleFromDummy => _isGetScaleFromDummy;

    protected override void Created()
    {
        IsAvailable = true;

        // DummyBattleUnitController only scales the weapons. The points of a loaded model are reset by the component
        // that belongs to the model.
        GetPoint(BindPointNames.RightHandWeapon, canBeEmpty: true)?.LocalScale = Vector3.One;
        GetPoint(BindPointNames.LeftHandWeapon, canBeEmpty: true)?.LocalScale = Vector3.One;
    }

    protected override void Destroyed() => IsAvailable = false;

    /// <summary>
    /// Returns null if the point does not exist or has no transform. By default, a missing transform is logged.
    /// </summary>
    /// <param name="isNeedGetChildPoint">
    /// True for a woman. If her parts have another place than a man's at this point, returns a child of the point. The
    /// caller sets the place with <see cref="GetAdditionalChildData"/>.
    /// </param>
    public virtual Transform GetPoint(string name, bool canBeEmpty = false, bool isNeedGetChildPoint = false)
    {
        if (FindPoint(name) is not { } point)
            return null;
        if (!point.TransformPoint)
        {
            if (!canBeEmpty)
                LogError($"Transform point {name} is set to null. Object {Name}");
            return null;
        }

        bool usesChildPoint = isNeedGetChildPoint && point.AdditionalChildrenData is { UseChildren: true };
        if (!usesChildPoint)
            return point.TransformPoint;

        // The child point is created when it is first needed.
        if (!point.AdditionalChildTransform)
        {
            string childName = point.TransformPoint.Name + "_child";
            point.AdditionalChildTransform = new SceneObject(childName, point.TransformPoint).Transform;
        }
        return point.AdditionalChildTransform;
    }

    public AdditionalChildrenData GetAdditionalChildData(string name) => FindPoint(name)?.AdditionalChildrenData;

    public void AddPoint(string name, Transform transform, AdditionalChildrenData extra = null)
    {
        if (FindPoint(name) != null)
            LogError($"Try add bindpoint that already exist - {name}");
        else
            BindPoints.Add(
                new()
                {
                    PointName = name,
                    TransformPoint = transform,
                    AdditionalChildrenData = extra,
                }
            );
    }

    public void UpdatePoint(string name, Transform transform)
    {
        if (FindPoint(name) is { } point)
            point.TransformPoint = transform;
        else
            LogError($"Point {name} not found");
    }

    public virtual void Retarget(Component other)
    {
        var model = (ParentModelData)other;
        BindPoints = model.BindPoints;
        _isGetScaleFromDummy = model._isGetScaleFromDummy;
        OnRetarget?.Invoke();
    }

    BindPointData FindPoint(string name)
    {
        foreach (var point in BindPoints)
            if (point.PointName == name)
                return point;
        return null;
    }

    static void LogError(string message) => VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, message);
}
