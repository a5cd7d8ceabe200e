namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>Prepares one subsystem for the saved games. Each game starts with a new player.</summary>
interface ISeeder
{
    /// <summary>Seeders with a lower number run first, so that others can build on them.</summary>
    int Order => 0;

    /// <summary>A player after some days: much is unlocked, and there is always a next goal.</summary>
    void SeedMiddleGame(Turn turn);

    /// <summary>A player who has unlocked everything, and owns items of every type.</summary>
    void SeedLateGame(Turn turn);
}
