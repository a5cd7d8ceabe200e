namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.DTO;

/// <summary>The names of server records in the player's language.</summary>
[Unused]
public static class LocalizedNames
{
    extension(PerkDto perk)
    {
        public string LocalizedName => perk.Name.Translate();
    }

    extension(MissionDTO mission)
    {
        public string LocalName => mission.Name.Translate();
    }
}
