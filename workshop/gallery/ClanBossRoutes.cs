namespace Korvo.Workshop;

using Korvo.Core;

/// <summary>A chest is only shown when the player opens one.</summary>
sealed class ClanBossRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes { get; } =
        new()
        {
            ["ClanBossChestNode"] = game =>
            {
                game.SendMessage("ShowClansScreenView").WaitForIdle().Tap("clan_boss.collect".Translate());
                game.Pair.Step(200);
            },
        };
}
