namespace Korvo.App;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Engine;

/// <summary>As much of a battle as the city needs to show the result of one that was fought without being watched.</summary>
public sealed class BattleEndInCityInstaller : Component, IInstaller
{
    public void Install(Container container)
    {
        container.Bind<BattleMessenger>();
        container.Bind<BattleEndController>().WithInterfaces();
    }
}
