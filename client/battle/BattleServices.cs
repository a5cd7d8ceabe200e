namespace Korvo.App;

using Korvo.Battle;
using Korvo.Game.Spells;
using Korvo.UI.Windows;

sealed class BattleServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(67, c => c.Bind<PrepareBattleModel>());
        order.At(83, c => c.Bind<PvPMatchmakingModel>());
        order.At(84, c => c.Bind<SpellStorage>());
        order.At(170, c => c.Bind<BattleStarterController>().WithInterfaces());
        order.At(171, c => c.Bind<MapController>().WithInterfaces());
        order.At(172, c => c.Bind<BattleEventsSaverController>());
        order.At(173, c => c.Bind<PrepareToBattleChecker>().Lazy());
        order.At(76, c => c.Bind<EmoticonsStorage>());
        order.AtEnd(c => c.Bind<SpellSlotItem.Factory>());
        order.AtEnd(c => c.Bind<SpellsScreenModel>().Lazy());
    }
}
