namespace Korvo.App;

using Korvo.Battle;
using Korvo.Game.Spells;
using Korvo.UI.Windows;

sealed class BattleServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.Add(67, c => c.Bind<PrepareBattleModel>());
        order.Add(76, c => c.Bind<EmoticonsStorage>());
        order.Add(83, c => c.Bind<PvPMatchmakingModel>());
        order.Add(84, c => c.Bind<SpellStorage>());
        order.Add(170, c => c.Bind<BattleStarterController>().WithInterfaces());
        order.Add(171, c => c.Bind<MapController>().WithInterfaces());
        order.Add(172, c => c.Bind<BattleEventsSaverController>());
        order.Add(173, c => c.Bind<PrepareToBattleChecker>().Lazy());
        order.AddLast(c => c.Bind<SpellSlotItem.Factory>());
        order.AddLast(c => c.Bind<SpellsScreenModel>().Lazy());
    }
}
