namespace Korvo.Workshop;

using Korvo.Core;

/// <summary>A chest is only shown when the player opens one.</summary>
sealed class ClanBossWays : IGalleryWays
{
    public Dictionary<string, Action<Driver>> Ways { get; } =
        new()
        {
            ["ClanBossChestNode"] = game =>
            {
                game.Send("ShowClansScreenView").Rest().Tap("clan_boss.collect".Translate());
                game.Pair.Step(200);
            },
        };
}
