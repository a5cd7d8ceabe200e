namespace Korvo.App;

using Korvo.Battle;
using Korvo.Battle.BattleSlot;
using Korvo.Battle.Model;
using Korvo.Battle.UnitSpawn;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;
using Korvo.UI;

/// <summary>Adds the services for the grid, and for placing heroes on it.</summary>
public sealed class BattleFieldServices : Component, IBattleServices
{
    [Authored("grids")]
    GridVisualManager _gridVisualManager;

    [Authored("ghosts")]
    GhostsController _ghostsController;

    [Authored("creator")]
    GhostsCreator _ghostsCreator;

    [Authored("outlines")]
    GhostShaderControllerData _ghostShaderControllerData;

    [Authored("spellMark")]
    SpellDragble _spellMark;

    void IBattleServices.AddTo(ServiceOrder order)
    {
        order.At(0, c => c.Bind<WorldGrid>().WithInterfaces());
        order.At(1, c => c.BindInstance(_gridVisualManager));
        order.At(6, c => c.Bind<BattleUnitSource>().WithInterfaces());
        order.At(31, c => c.Bind<PlayerBattleUnitSpawner>().WithInterfaces());
        order.At(33, c => c.BindInstance(_ghostsController).Lazy());
        order.At(33, c => c.BindInstance(_ghostShaderControllerData).Lazy());
        order.At(34, c => c.BindInstance(_ghostsCreator).WithInterfaces());
        order.At(
            36,
            c => c.BindInstance(new ArmyForceCalculatorSet(new ArmyForceCalculator(), new ArmyForceCalculator())).Lazy()
        );
        order.At(37, c => c.BindInstance(_spellMark).Lazy());
        order.At(38, c => c.Bind<SpellBattleSlotController>().WithInterfaces());
        order.At(38, c => c.Bind<UnitBattleSlotController>().WithInterfaces());
        order.At(45, c => c.Bind<EnemyUnit.EnemyUnitFactory>());
        order.At(45, c => c.Bind<BattleDataModel>());
        order.At(46, c => c.Bind<BattleDataModelSource>().WithInterfaces().Lazy());
        order.At(52, c => c.Bind<PvPUnitPositionerHelper>().WithInterfaces());
    }
}
