/*
 * Answers two requests about another player by opening a turn for the requested id and copying
 * fields of that player's account into a reply. The profile reply carries whole heroes and items,
 * so it filters both lists first. The statistics reply holds single values, and also needs the
 * other player's turn for his clan and statistics.
 */
namespace Korvo.LocalServer;

/// <summary>Requests for the public data of other players. They change nothing.</summary>
static class OtherPlayerRequests
{
    /// <summary>The player's name and portrait, his town, and his available heroes with their gear.</summary>
    [Request(RemoteEventName.player_public)]
    static PublicPlayerCallbackModel GetPlayerProfile(Turn turn, SimpleIntDto request)
    {
        var account = turn.ForPlayer(request.data).Account;
        var heroes = account.Heroes.FindAll(hero => hero.IsAvailable);
        // Only gear on available heroes gets into this set, so the inventory below leaves out
        // unworn items and those worn by an unavailable hero.
        var worn = heroes.SelectMany(hero => hero.EquippedArtifacts).ToHashSet();
        return new()
        {
            PublicPlayer = new()
            {
                AccountInfo = new()
                {
                    ID = account.Id,
                    Name = account.Info.Name,
                    Avatar = account.Info.Avatar,
                    Frame = account.Info.Frame,
                    Level = account.Level,
                    Trophies = account.Info.Trophies,
                    TowerLevel = account.Info.TowerLevel,
                },
                CityHouses = account.Houses,
                Units = heroes,
                SquadRating = account.SquadPower,
                Inventory = account.Inventory.FindAll(item => worn.Contains(item.Id)),
            },
        };
    }

    [Request(RemoteEventName.friends_statistics)]
    static OtherPlayerStatisticsResultModel GetPlayerStatistics(Turn turn, FriendPlayerRequestModel request)
    {
        // The turn itself is kept, because the clan and the statistics are worked out from it,
        // while ToPublicDto receives the turn of the player who asks.
        var other = turn.ForPlayer(request.FriendId);
        var account = other.Account;
        return new()
        {
            PlayerId = account.Id,
            Name = account.Info.Name,
            Avatar = account.Info.Avatar,
            Border = account.Info.Frame,
            SquadRating = account.SquadPower,
            PlatformLevel = account.Level,
            ClanInfo = other.FindClan()?.ToPublicDto(turn),
            Stats = other.CreateStatistics(),
        };
    }
}
