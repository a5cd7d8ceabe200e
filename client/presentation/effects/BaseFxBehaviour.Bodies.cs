namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Settings.Models;

public enum RotationType
{
    SetGlobalRotationToZero,
    SetLocalRotationToZero,
}

/// <summary>Something that appears at a fighter's point when an effect ends.</summary>
public sealed class FinishParticleData
{
    public FxTargetType TargetType;
    public FxPlacementType PlacementType;

    /// <summary>Empty for the root.</summary>
    public string BoneName = "";

    public RotationType RotationType;
    public SceneObject ControlledObject;
}

/// <summary>Lets particles come from the surface of a part of somebody's body.</summary>
public sealed class BoneMeshData
{
    [Authored]
    public ParticleSystem Particle;

    [Authored]
    public FxTargetType TargetType;

    [Authored]
    public PrefabType RendererBoneName;

    public string BoneName => BindPointNames.RendererPrefix + RendererBoneName;
}

// The bodies of caster and target.
public partial class BaseFxBehaviour
{
    List<FinishParticleData> _finishParticles = [];

    [Authored]
    BoneMeshData[] _particleBoneMeshData = [];

    /// <summary>A point of a fighter; his root if he has no such point, and null if he is not there.</summary>
    protected Transform PointOf(string unitId, string pointName) =>
        _allUnitsWorldPoints.GetUnitPoints(unitId) is { IsAvailable: true } points
            ? points.GetPoint(pointName) ?? points.UnitRoot
            : null;

    /// <summary>Null if he has no such point, or is not there.</summary>
    protected Transform ExactPointOf(string unitId, string pointName) =>
        _allUnitsWorldPoints.GetUnitPoints(unitId) is { IsAvailable: true } points ? points.GetPoint(pointName) : null;

    protected bool IsThere(string unitId) => _allUnitsWorldPoints.GetUnitPoints(unitId) is { IsAvailable: true };

    string ReferenceUnit(FxTargetType type) => type == FxTargetType.Caster ? Input.CasterUid : FirstTarget;

    void EmitFromBodies()
    {
        foreach (var data in _particleBoneMeshData)
        {
            if (data.Particle is not { } particle)
                continue;
            var surface = _allUnitsWorldPoints
                .GetUnitPoints(ReferenceUnit(data.TargetType))
                ?.GetPoint(data.BoneName)
                ?.Get<MeshRenderer>();
            particle.Object.SetActive(surface != null);
            if (surface != null)
                particle.EmitFrom(surface);
        }
    }

    void PlaceFinishParticle(FinishParticleData data)
    {
        if (data.ControlledObject is not { } part)
            return;
        part.SetActive(true);
        string bone = string.IsNullOrEmpty(data.BoneName) ? BindPointNames.Root : data.BoneName;
        if (PointOf(ReferenceUnit(data.TargetType), bone) is not { } point)
            return;
        bool isLocal = data.RotationType == RotationType.SetLocalRotationToZero;
        if (data.PlacementType == FxPlacementType.Local)
        {
            part.Transform.SetParent(point, keepWorld: false);
            part.Transform.LocalPosition = Vector3.Zero;
            part.Transform.LocalScale = Vector3.One;
            if (isLocal)
                part.Transform.LocalRotation = Quaternion.Identity;
            else
                part.Transform.Rotation = Quaternion.Identity;
        }
        else
        {
            part.Transform.Position = point.Position;
            part.Transform.Rotation = isLocal ? point.Rotation : Quaternion.Identity;
        }
    }

    /// <summary>
    /// Takes the last particles off the bodies to which they were given. What stayed there would be destroyed with the
    /// body, and be missing when the effect is used again.
    /// </summary>
    void TakeBackFinishParticles()
    {
        foreach (var data in _finishParticles)
            if (data.ControlledObject.OrNull()?.Transform is { } part && !part.IsChildOf(Transform))
            {
                part.SetParent(Transform, keepWorld: false);
                part.Object.SetActive(false);
            }
    }
}
