namespace Korvo.Game.Controllers;

using System.Numerics;
using Korvo.Battle;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>
/// The root object for the model of a unit in a battle. It comes from a pool, and the server sets its scale.
/// </summary>
public sealed class DummyBattleUnitController : DummyController, IPoolReady
{
    [Unused, Optional]
    SceneObject _shadow;

    [Authored]
    Vector3 _modelScale = Vector3.One;

    [Authored]
    Vector3 _weaponScale = Vector3.One;
    long _instanceId;
    BattleEntity _battleEntity;
    bool _isNeedApplyScaleAfterConstruct;

    public event Action<IPoolReady> ReturnToPoolSignal;

    /// <param name="battleEntity">
    /// The unit of this model; null if the model does not belong to a unit in a battle.
    /// </param>
    [Inject]
    public void Construct(BattleEntity battleEntity = null)
    {
        _battleEntity = battleEntity;
        if (_isNeedApplyScaleAfterConstruct)
            SetScale();
    }

    public override void SetChildModel(DummyLoader loader)
    {
        base.SetChildModel(loader);
        _shadow?.SetActive(true);
        ApplyScale();
    }

    /// <summary>Scales the whole model, and the weapons in its hands. Staffs keep their own size.</summary>
    public void ApplyScale()
    {
        if (!_parentModelData)
            return;

        SetScale();
        foreach (var part in HeldParts)
        {
            bool isStaff = part.Name.Contains("staff"); // The name of the model in the content.
            if (!isStaff)
                part.Transform.LocalScale = _weaponScale;
        }
    }

    /// <summary>Scales the whole model. If the unit is not known yet, Construct() repeats this.</summary>
    public void SetScale()
    {
        _isNeedApplyScaleAfterConstruct = _battleEntity == null;
        Transform.LocalScale = _modelScale * (_battleEntity?.Scale ?? 1);
    }

    public void OnSpawned()
    {
        _shadow?.SetActive(false);
        _dummyObject?.SetActive(false);
        Object.SetActive(true);
    }

    public void ReturnToPool()
    {
        Object.SetActive(false);
        ReturnToPoolSignal?.Invoke(this);
    }

    /// <summary>
    /// Removes the model and its unit, so that the next unit inherits neither the model nor the scale.
    /// </summary>
    public void OnDespawned()
    {
        ClearChildModel();
        _battleEntity = null;
        Object.SetActive(false);
    }

    [Unused]
    public long GetId() => _instanceId;

    public void SetId(long objectId) => _instanceId = objectId;
}
