/*
 * Registers the battle services with the app's container, giving those whose place in the order is
 * fixed a number and appending the rest at the end.
 */
namespace Korvo.App;

using Korvo.Battle;
using Korvo.Game.Spells;
using Korvo.UI.Windows;

sealed class BattleServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.AddAt(67, c => c.Bind<PrepareBattleModel>());
        order.AddAt(76, c => c.Bind<EmoticonsStorage>());
        order.AddAt(83, c => c.Bind<PvPMatchmakingModel>());
        order.AddAt(84, c => c.Bind<SpellStorage>());
        // The class implements IInitializable, so its interfaces are bound too; its constructor
        // takes the PrepareBattleModel bound at 67.
        order.AddAt(170, c => c.Bind<BattleStarterController>().WithInterfaces());
        order.AddAt(171, c => c.Bind<MapController>().WithInterfaces());
        order.AddAt(172, c => c.Bind<BattleEventsSaverController>());
        order.AddAt(173, c => c.Bind<PrepareToBattleChecker>().Lazy());
        order.AddLast(c => c.Bind<SpellSlotItem.Factory>());
        order.AddLast(c => c.Bind<SpellsScreenModel>().Lazy());
    }
}
