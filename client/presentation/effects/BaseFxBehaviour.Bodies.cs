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

/// <summary>An object that appears at a bind point of a unit when an effect ends.</summary>
public sealed class FinishParticleData
{
    public FxTargetType TargetType;
    public FxPlacementType PlacementType;

    /// <summary>The name of the bind point; empty for the root.</summary>
    public string BoneName = "";

    public RotationType RotationType;
    public SceneObject ControlledObject;
}

/// <summary>Emits particles from the surface of a part of a unit's model.</summary>
public sealed class BoneMeshData
{
    [Authored]
    public ParticleSystem Particle;

    [Authored]
    public FxTargetType TargetType;

    /// <summary>The part of the model, in spite of the name.</summary>
    [Authored]
    public PrefabType RendererBoneName;

    public string BoneName => BindPointNames.RendererPrefix + RendererBoneName;
}

// The models of the caster and the targets.
public partial class BaseFxBehaviour
{
    /// <summary>
    /// Shown at units, in addition to <see cref="_finishParticle"/>. Templates can add objects, but none does.
    /// </summary>
    List<FinishParticleData> _finishParticles = [];

    [Authored]
    BoneMeshData[] _particleBoneMeshData = [];

    /// <summary>
    /// Returns a bind point, or the root if the unit has no such point. Null if the unit does not exist.
    /// </summary>
    protected Transform GetPointOrRoot(string unitId, string pointName) =>
        _allUnitsWorldPoints.GetUnitPoints(unitId) is { IsAvailable: true } points
            ? points.GetPoint(pointName) ?? points.UnitRoot
            : null;

    /// <summary>Returns a bind point. Null if the unit has no such point, or does not exist.</summary>
    protected Transform FindPoint(string unitId, string pointName) =>
        _allUnitsWorldPoints.GetUnitPoints(unitId) is { IsAvailable: true } points ? points.GetPoint(pointName) : null;

    protected bool IsUnitAvailable(string unitId) =>
        _allUnitsWorldPoints.GetUnitPoints(unitId) is { IsAvailable: true };

    string GetReferenceUnit(FxTargetType type) => type == FxTargetType.Caster ? Input.CasterUid : FirstTarget;

    void EmitFromModels()
    {
        foreach (var data in _particleBoneMeshData)
        {
            if (data.Particle is not { } particle)
                continue;

            // Unlike FindPoint, also finds the points of a unit that has not been active yet.
            var surface = _allUnitsWorldPoints
                .GetUnitPoints(GetReferenceUnit(data.TargetType))
                ?.GetPoint(data.BoneName)
                ?.GetComponent<MeshRenderer>();
            particle.Object.SetActive(surface != null);
            if (surface != null)
                particle.EmitFrom(surface);
        }
    }

    void PlaceFinishParticle(FinishParticleData data)
    {
        var part = data.ControlledObject;
        if (!part)
            return; // It may have been destroyed together with a model.

        part.SetActive(true);
        string bone = string.IsNullOrEmpty(data.BoneName) ? BindPointNames.Root : data.BoneName;
        var point = GetPointOrRoot(GetReferenceUnit(data.TargetType), bone);
        if (point == null)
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
    /// Detaches the finish particles from the models. Otherwise they would be destroyed together with the model, and be
    /// missing when the effect is used again.
    /// </summary>
    void DetachFinishParticles()
    {
        foreach (var data in _finishParticles)
        {
            if (data.ControlledObject.OrNull()?.Transform is { } part && !part.IsChildOf(Transform))
            {
                part.SetParent(Transform, keepWorld: false);
                part.Object.SetActive(false);
            }
        }
    }
}
