namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>One subsystem's share in the saved games. Each game begins with a new player.</summary>
interface ISeeder
{
    /// <summary>Lower ones come first, so that a seeder can build on another.</summary>
    int Order => 0;

    /// <summary>Some days in: much is open, and there is always a next thing to want.</summary>
    void SeedMiddleGame(Turn turn);

    /// <summary>Everything is open, and every kind of thing is owned.</summary>
    void SeedLateGame(Turn turn);
}
