/*
 * Registers the tower's storage and the factory with which TowerStorage creates a TowerMissionData
 * for each configured floor.
 */
namespace Korvo.App;

using Korvo.Game.Player;

/// <summary>The project's services for the tower.</summary>
sealed class TowerServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.AddAt(101, c => c.Bind<TowerStorage>().WithInterfaces());
        order.AddLast(c => c.Bind<TowerMissionData.Factory>());
    }
}
