/*
 * Registers the services that battle code expects, so that units and effects work in the effects
 * scene. Install makes all the bindings in one pass, but the effect settings arrive later through
 * a reactive property. The invitation and the map come from the first entry in the settings of the
 * authored GridArenaCreator, and CreateGrid builds the grid from that object's position and the
 * resolved BattleMapSettings.
 */
namespace Korvo.VfxTestInvironment;

using Korvo.App;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Controllers;
using Korvo.Logging;
using Korvo.Presentation;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>The services of a battle without a server. Its map comes from the settings in the scene.</summary>
public sealed class VfxTestInstaller : Component, IInstaller
{
    [Authored]
    GridArenaCreator _grid;

    [Authored("effects")]
    ContentReference _vfxSettingsProperty;

    readonly SpecialReactiveProperty<BattleVfxSettings> vfxSettingsProperty = new();

    public void Install(Container container)
    {
        EngineConsole.Write("INSTALL COMMON");
        container.BindInstance(vfxSettingsProperty);
        // The property is bound while it is still without settings, and filled when the load ends.
        // A service that uses it must therefore react to the change, or read it only after that.
        ResourceManager.Instance.Load<BattleVfxSettings>(_vfxSettingsProperty).AddTo(Object).OnLoadComplete += task =>
            vfxSettingsProperty.Value = task.Handle.Result;
        container.BindInstance("TestMission", "MissionName");
        container.Bind<BattleEventsSaverController>();
        container.Bind<BattleMessenger>();
        container.Bind<BattleMapSettings>();
        container.Bind<UnitsInBattle>().Lazy();
        // CreateInvite runs at once, during the installation, so _grid must already be assigned.
        container.BindInstance(CreateInvite());
        container.BindInstance(new ArmyForceCalculatorSet(new ArmyForceCalculator(), new ArmyForceCalculator()));
        container.Bind<BattleUnitSource>();
        container.Bind<BattleModificationsModel>().WithInterfaces();
        container.Bind<BattleLogsModel>().WithInterfaces();
        container.Bind<AttacksModel>().WithInterfaces();
        container.Bind<RemoteBattleModel>().WithInterfaces();
        container.Bind<BattleEnd>();
        // Given as a method, because the grid needs BattleMapSettings from the container and so
        // cannot be built before it is asked for.
        container.Bind(CreateGrid).WithInterfaces();
        container.Bind<BattleEventsController>().WithInterfaces();
        container.Bind<BattleSpeedController>().WithInterfaces();
        // The pool is a component, so it needs a scene object of its own to live on.
        container.Bind(_ => new SceneObject("DummyPool").AddComponent<DummyPool>()).WithInterfaces();
        container.Bind<ModelLoader>();
        container.BindFactory<ServerBattleUnit.BattleUnitFactory, BattleUnitInstallerSimple>();
        container.Bind<BattleUnitSpawner>().Lazy();
        container.Bind<BattleEndController>().Lazy();
        container.Bind<AllUnitsWorldPoints>();
        container.Bind<BattleAudio>();
        container.BindInstance(BattleTeamEnum.TEAM_ONE);

        EngineConsole.Write("INSTALL FX");
        // Bound under a name, because the type Transform alone does not tell which transform is
        // meant.
        container.Bind(_ => new SceneObject("FxRoot").Transform, "FxRootTransform");
        container.Install<MockInstaller>();
        container.Bind<VfxManager>().Lazy();
        container.Bind<BattleVfxManager>().WithInterfaces();
        container.Bind<AuraVfxManager>();
    }

    BattleInviteCallbackModel CreateInvite()
    {
        // At least one entry is needed, otherwise the index throws and the installation stops.
        var draft = _grid.Settings[0];
        // The map is stored as JSON text: "[[0,0],[0,0]]" would become two inner arrays of two
        // cells. CellSize is a single number, so only the X size of a cell is used.
        return new()
        {
            Type = BattleType.PVE,
            Map = Json.Read<int[][]>(draft.CodeToSave),
            MapWidth = draft.X,
            MapHeight = draft.Y,
            CellSize = draft.CellSizeX,
            Team = BattleTeamEnum.TEAM_ONE,
        };
    }

    /// <summary>Creates the grid with its cells. In a battle, the start of a round creates them.</summary>
    WorldGrid CreateGrid(Container container)
    {
        var grid = new WorldGrid();
        grid.UpdateGrid(_grid.Transform.Position, container.Resolve<BattleMapSettings>());
        return grid;
    }
}
