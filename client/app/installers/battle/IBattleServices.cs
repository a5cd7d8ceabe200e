namespace Korvo.App;

/// <summary>A component next to the <see cref="BattleInstaller"/> that adds some of the battle's services.</summary>
interface IBattleServices
{
    void AddTo(ServiceOrder order);
}
