/*
 * Contributes the grid, ghost, spell mark and placement services to a battle through one AddTo
 * call. Each AddAt call pairs a position with a callback that binds into a container: scene
 * components from the fields go in as ready instances, while plain classes are bound by type.
 */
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

    /// <summary>
    /// The positions belong to one order that other components fill too. BattleUnitServices uses 28
    /// to 32, for example, which lie between the 6 and the 33 used here, so changing a number also
    /// moves a service relative to bindings that are not in this list.
    /// </summary>
    void IBattleServices.AddTo(ServiceOrder order)
    {
        order.AddAt(0, c => c.Bind<WorldGrid>().WithInterfaces());
        order.AddAt(1, c => c.BindInstance(_gridVisualManager));
        order.AddAt(6, c => c.Bind<BattleUnitSource>().WithInterfaces());
        order.AddAt(31, c => c.Bind<PlayerBattleUnitSpawner>().WithInterfaces());
        order.AddAt(33, c => c.BindInstance(_ghostsController));
        order.AddAt(33, c => c.BindInstance(_ghostShaderControllerData));
        order.AddAt(34, c => c.BindInstance(_ghostsCreator).WithInterfaces());
        // The set receives two separate calculator objects, not one object passed twice.
        order.AddAt(
            36,
            c => c.BindInstance(new ArmyForceCalculatorSet(new ArmyForceCalculator(), new ArmyForceCalculator()))
        );
        order.AddAt(37, c => c.BindInstance(_spellMark));
        order.AddAt(38, c => c.Bind<SpellBattleSlotController>().WithInterfaces());
        order.AddAt(38, c => c.Bind<UnitBattleSlotController>().WithInterfaces());
        order.AddAt(45, c => c.Bind<EnemyUnit.EnemyUnitFactory>());
        order.AddAt(45, c => c.Bind<BattleDataModel>());
        order.AddAt(46, c => c.Bind<BattleDataModelSource>().WithInterfaces().Lazy());
        order.AddAt(52, c => c.Bind<PvPUnitPositionerHelper>().WithInterfaces());
    }
}
