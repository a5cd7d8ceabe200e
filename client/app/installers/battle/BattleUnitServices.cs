/*
 * Contributes the services for units, attacks, audio and visual effects to a battle through one
 * AddTo call. The three entity factories take positions 28 to 30, directly before the spawners at
 * 31. Most services are bound by type, but the effect settings, the dummy pool and the effects
 * root are made by callbacks. The effect settings load asynchronously, so their service exists
 * before its value does.
 */
namespace Korvo.App;

using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.UnitSpawn;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Presentation;

/// <summary>Adds the services for units, their attacks and their effects.</summary>
public sealed class BattleUnitServices : Component, IBattleServices
{
    [Authored("effects")]
    ContentReference _vfxSettingsProperty;

    void IBattleServices.AddTo(ServiceOrder order)
    {
        order.AddAt(9, c => c.Bind<UnitsInBattle>().Lazy());
        order.AddAt(10, c => c.Bind<AllUnitsWorldPoints>());
        order.AddAt(11, c => c.Bind<VfxManager>().WithInterfaces());
        order.AddAt(12, c => c.Bind<AuraVfxManager>());
        order.AddAt(14, c => c.Bind<AttacksModel>().WithInterfaces());
        order.AddAt(16, c => c.Bind<BattleAudio>());
        order.AddAt(17, c => c.Bind(_ => LoadVfxSettings()));
        // Factories for objects on the battlefield. Each object has its own container.
        order.AddAt(28, c => c.BindFactory<ServerBattleEntity.BattleEntityFactory, BattleEntityInstaller>());
        // Ties the factory to BattleUnitInstaller, whose Install fills the container of a unit.
        order.AddAt(29, c => c.BindFactory<ServerBattleUnit.BattleUnitFactory, BattleUnitInstaller>());
        order.AddAt(
            30,
            c => c.BindFactory<ProjectileBattleEntity.ProjectileBattleEntityFactory, BattleProjectileEntityInstaller>()
        );
        // These spawners share position 31 with PlayerBattleUnitSpawner from BattleFieldServices.
        order.AddAt(31, c => c.Bind<BattleEntitySpawner>().Lazy());
        order.AddAt(31, c => c.Bind<BattleUnitSpawner>().WithInterfaces());
        order.AddAt(31, c => c.Bind<ServerSpawner>().WithInterfaces());
        order.AddAt(32, c => c.Install<MockInstaller>());
        order.AddAt(47, c => c.Bind<SpellsModel>().WithInterfaces());
        order.AddAt(53, c => c.Bind<BattleVfxManager>().WithInterfaces());
        order.AddAt(54, c => c.Bind(_ => new SceneObject("DummyPool").AddComponent<DummyPool>()).WithInterfaces());
        // Bound under a name because a Transform alone is ambiguous: BattleUnitInstaller binds the
        // Transform of a unit's model without one.
        order.AddAt(55, c => c.Bind(_ => new SceneObject("FxRoot").Transform, "FxRootTransform"));
    }

    /// <summary>
    /// Returns the property immediately and fills it when the load completes. Receivers must
    /// therefore watch the property for its value instead of reading it once at the start.
    /// </summary>
    SpecialReactiveProperty<BattleVfxSettings> LoadVfxSettings()
    {
        var settings = new SpecialReactiveProperty<BattleVfxSettings>();
        ResourceManager.Instance.Load<BattleVfxSettings>(_vfxSettingsProperty).AddTo(Object).OnLoadComplete += task =>
            settings.Value = task.Handle.Result;
        return settings;
    }
}
