/*
 * Turns battle signals into effects on units. Initialize sets up the subscriptions: spawn and
 * death signals go through ShowOn, damage signals through ShowHit, and PlayEffectSignal passes its
 * input on unchanged. The settings drive a second path: Prewarm uses them to fill the pools
 * through VfxManager, and ShowHit reads their current value for the blood of each hit.
 */
namespace Korvo.Battle;

using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Presentation;
using Korvo.Remote;
using Korvo.Settings.Content;

/// <summary>
/// Shows the effects that all units have: when they appear, are hit or die. Also prepares the pools for blood and
/// for the effects of the battle's abilities.
/// </summary>
public sealed class BattleVfxManager(
    VfxManager vfxManager,
    AuraVfxManager auraVfx,
    SpecialReactiveProperty<BattleVfxSettings> vfxSettings,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    BattleMessenger battleMessenger,
    BattleInviteCallbackModel invite
) : IInitializable
{
    public void Initialize()
    {
        battleMessenger.Subscribe<UnitReceiveDamageSignal>(signal => ShowHit(signal.AttackInfo));
        battleMessenger.Subscribe<BattleUnitSpawnedCompleteSignal>(signal =>
            ShowOn(signal.BattleUnit, signal.SpawnEffects)
        );
        battleMessenger.Subscribe<BattleUnitDiedSignal>(signal => ShowOn(signal.BattleUnit, signal.DeathEffects));
        battleMessenger.Subscribe<PlayEffectSignal>(signal => auraVfx.InstantiateFxAsync(signal.FXInputData));
        vfxSettings.Subscribe(Prewarm); // The settings of this battle may still be loading.
    }

    /// <summary>Shows effects on a unit. An empty entry ends the list.</summary>
    void ShowOn(IBattleUnit unit, ContentReference[] effects)
    {
        foreach (var effect in (effects ?? []).TakeWhile(effect => effect.IsContentReferenceCorrect()))
            auraVfx.InstantiateFxAsync(new() { AddressableReference = effect, CasterUid = unit.Uid });
    }

    void ShowHit(AttackInfo hit)
    {
        // UnitWeapon.ShotItself skips hits with IsNeedToShowFx, so their effect is shown here,
        // together with the damage. Only the first entry counts; null or empty Effects show
        // nothing.
        if (hit is { IsNeedToShowFx: true, IsDodge: false, Effects: [var effect, ..] })
            Show(effect);

        // Independent of the effect above: one hit can show its own effect and both blood effects.
        // While the settings are null, hits show no blood.
        if (hit.IsShowBlood && hit.Damage != 0 && vfxSettings.Value is { } settings)
        {
            Show(settings.BloodFxAddress.Asset);
            Show(settings.BloodSplash.Asset);
        }

        void Show(ContentReference shown)
        {
            // If a hit on B jumps to C, the hit on C has B as PreviousTarget, and its effect
            // starts at B. With neither a previous target nor an attacker, CasterUid is null.
            var startsAt = hit.PreviousTarget ?? hit.Attacker; // An effect can jump from target to target.
            auraVfx.InstantiateFxAsync(
                new()
                {
                    AddressableReference = shown,
                    CasterUid = startsAt?.Uid,
                    TargetUids = [hit.Target.Uid],
                }
            );
        }
    }

    void Prewarm(BattleVfxSettings settings)
    {
        if (settings == null)
            return;

        PrewarmEffect(settings.BloodSplash.Asset, settings.BloodSplash.PoolCount);
        PrewarmEffect(settings.BloodFxAddress.Asset, settings.BloodFxAddress.PoolCount);

        foreach (string id in invite.UsedFx)
        {
            // The client configs must be loaded by the time the settings arrive, because they are
            // read here without a null check.
            if (clientConfigs.Value.AbilitiesConfig.GetConfig(id) is not { } ability)
                continue;

            ContentReference[] effects = [ability.ProjectileFX, .. ability.DamageFXs, .. ability.CastFX];
            // An incorrect reference is only skipped here, unlike in ShowOn, so an ability without
            // a projectile still gets its other effects prepared.
            foreach (var effect in effects)
                if (effect.IsContentReferenceCorrect())
                    PrewarmEffect(effect, settings.FxPoolCount);
        }
    }

    void PrewarmEffect(ContentReference effect, int count) => vfxManager.Prewarm(effect, count, vfxManager.FXRoot);
}
