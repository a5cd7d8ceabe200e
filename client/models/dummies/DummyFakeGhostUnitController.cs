namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Engine;

/// <summary>The root object for the model of a hero that the player drags onto the battlefield.</summary>
public sealed class DummyFakeGhostUnitController : DummyController
{
    [Authored]
    Vector3 _modelScale = Vector3.One;

    [Authored]
    Vector3 _weaponScale = Vector3.One;

    public override void SetChildModel(DummyLoader loader)
    {
        base.SetChildModel(loader);
        ApplyScale();
    }

    public void ApplyScale()
    {
        if (!_parentModelData)
            return;

        SetScale(); // of the whole model
        foreach (var part in HeldParts)
            part.Transform.LocalScale = _weaponScale;
    }

    public void SetScale() => Transform.LocalScale = _parentModelData.IsGetScaleFromDummy ? _modelScale : Vector3.One;
}
