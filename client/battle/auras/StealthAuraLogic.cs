namespace Korvo.Battle;

using Korvo.Battle.BattleUnit;
using Korvo.Battle.BattleUnit.Messenger;
using Korvo.Const.Battle;
using Korvo.Engine;

/// <summary>Hides an enemy while it has a stealth aura. Units on the player's side stay visible.</summary>
public sealed class StealthAuraLogic(IVisualEntity entity, TeamAttitude team, UnitMessenger unitMessenger)
    : IInitializable
{
    public void Initialize()
    {
        if (team != TeamAttitude.Enemy)
            return;
        unitMessenger.Subscribe<OwnUnitAuraStartSignal>(OnAuraStarted);
        unitMessenger.Subscribe<OwnUnitAuraStopSignal>(OnAuraStop);
    }

    void OnAuraStarted(OwnUnitAuraStartSignal signal)
    {
        if (signal.Aura.Tag != AuraTags.Stealth)
            return;
        entity.HideEntity(isServiceHide: false);
        unitMessenger.RaiseEvent(new OwnUnitHideIndicator());
    }

    /// <summary>If the stealth has several causes, this is called when the last one has ended.</summary>
    void OnAuraStop(OwnUnitAuraStopSignal signal)
    {
        if (signal.BattleAura.Tag != AuraTags.Stealth)
            return;
        entity.ShowEntity(isServiceShow: false);
        unitMessenger.RaiseEvent(new OwnUnitShowIndicator());
    }
}
