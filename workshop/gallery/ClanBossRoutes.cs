namespace Korvo.Workshop;

using Korvo.Core;

/// <summary>Collects the clan's chest, because its window has no other way to open.</summary>
sealed class ClanBossRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes { get; } =
        new()
        {
            ["ClanBossChestNode"] = game =>
                game.SendUiMessage("ShowClansScreenView").WaitForIdle().Tap("clan_boss.collect".Translate()).Wait(4),
        };
}
