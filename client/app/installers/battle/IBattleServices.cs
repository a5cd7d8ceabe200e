namespace Korvo.App;

/// <summary>
/// A component beside the <see cref="BattleInstaller"/> that adds the services of one topic, each at its turn among all
/// of the battle.
/// </summary>
interface IBattleServices
{
    void AddTo(ServiceOrder order);
}
