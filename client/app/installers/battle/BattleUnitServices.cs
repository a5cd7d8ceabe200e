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
        order.Add(9, c => c.Bind<UnitsInBattle>().Lazy());
        order.Add(10, c => c.Bind<AllUnitsWorldPoints>());
        order.Add(11, c => c.Bind<VfxManager>().WithInterfaces());
        order.Add(12, c => c.Bind<AuraVfxManager>());
        order.Add(14, c => c.Bind<AttacksModel>().WithInterfaces());
        order.Add(16, c => c.Bind<BattleAudio>());
        order.Add(17, c => c.Bind(_ => LoadVfxSettings()));
        // Factories for objects on the battlefield. Each object has its own container.
        order.Add(28, c => c.BindFactory<ServerBattleEntity.BattleEntityFactory, BattleEntityInstaller>());
        order.Add(29, c => c.BindFactory<ServerBattleUnit.BattleUnitFactory, BattleUnitInstaller>());
        order.Add(
            30,
            c => c.BindFactory<ProjectileBattleEntity.ProjectileBattleEntityFactory, BattleProjectileEntityInstaller>()
        );
        order.Add(31, c => c.Bind<BattleEntitySpawner>().Lazy());
        order.Add(31, c => c.Bind<BattleUnitSpawner>().WithInterfaces());
        order.Add(31, c => c.Bind<ServerSpawner>().WithInterfaces());
        order.Add(32, c => c.Install<MockInstaller>());
        order.Add(47, c => c.Bind<SpellsModel>().WithInterfaces());
        order.Add(53, c => c.Bind<BattleVfxManager>().WithInterfaces());
        order.Add(54, c => c.Bind(_ => new SceneObject("DummyPool").AddComponent<DummyPool>()).WithInterfaces());
        order.Add(55, c => c.Bind(_ => new SceneObject("FxRoot").Transform, "FxRootTransform"));
    }

    SpecialReactiveProperty<BattleVfxSettings> LoadVfxSettings()
    {
        var settings = new SpecialReactiveProperty<BattleVfxSettings>();
        ResourceManager.Instance.Load<BattleVfxSettings>(_vfxSettingsProperty).AddTo(Object).OnLoadComplete += task =>
            settings.Value = task.Handle.Result;
        return settings;
    }
}
