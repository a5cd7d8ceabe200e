namespace Korvo.App;

using Korvo.Engine;

/// <summary>Stands on a battle's canvas and names what the battle's services need of it.</summary>
public sealed class BattleUiLinks : Component
{
    public Camera Camera2d { get; private set; }
}
