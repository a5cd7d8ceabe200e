namespace Korvo.Battle;

using Korvo.Battle.BattleUnit;
using Korvo.Battle.BattleUnit.Effects;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>Updates the shape of a model that changes with the unit's health.</summary>
public sealed class BlendShapeByHealthLogic(
    DummyBattleUnitController body,
    IBattleUnit unit,
    UnitMessenger unitMessenger
) : IInitializable, IDisposable
{
    EffectBlendShapeByHealth _shape;
    int _lastOwnerHealth;

    public void Initialize()
    {
        body.IsModelLoaded.Subscribe(OnModelChanged);
        unitMessenger.Subscribe<OwnUnitHealthRefreshedSignal>(RefreshBlendShape);
    }

    /// <summary>Ends only the subscription to the body, which will be used for another unit.</summary>
    public void Dispose() => body.IsModelLoaded.Unsubscribe(OnModelChanged);

    void OnModelChanged(bool isLoaded)
    {
        _shape = isLoaded ? body.Object.GetComponentInChildren<EffectBlendShapeByHealth>() : null;
        Show();
    }

    /// <summary>Updates the shape after a change of health. Dead units keep their last shape.</summary>
    void RefreshBlendShape(OwnUnitHealthRefreshedSignal signal)
    {
        if (unit.Health.Value < 1 || unit.Health.Value == _lastOwnerHealth)
            return;
        Show();
        _lastOwnerHealth = unit.Health.Value;
    }

    void Show() => _shape?.RefreshBlendShape(unit.Health.Value, Math.Max(unit.MaxHealth.Value, 1));
}
