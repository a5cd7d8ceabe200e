namespace Korvo.Workshop;

using Korvo.LocalServer;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>
/// In the middle game, a clan has invited the player. In the late game, he leads his own clan, and two more players ask
/// to join it.
/// </summary>
sealed class ClanSeeder : ISeeder
{
    const int MemberCount = 6;
    const int JoinRequestCount = 2;

    /// <summary>
    /// After the heroes, who determine the power of the players, and before the chat, where the clan has a channel.
    /// </summary>
    public int Order => 62;

    public void SeedMiddleGame(Turn turn)
    {
        turn.CreateMissingNeighbourClans();
        int leader = turn.GetRecords<Clan>().Find("clan_geese").Leader;
        turn.ForPlayer(leader)
            .ExecuteRequest(clan_join, new ClanJoinRequestModel { Inviter = leader, Candidate = turn.Account.Id });
    }

    public void SeedLateGame(Turn turn)
    {
        turn.CreateMissingNeighbourClans();
        turn.GrantBeyondLimits(turn.Config.ClanCreatePrice);

        // Other players of the late game on this server have the same clan, so each one gets its own number.
        string number = "";
        for (int next = 2; turn.GetRecords<Clan>().Where(nameof(Clan.Tag), $"HAMR{number}").Count > 0; next++)
            number = $"{next}";
        turn.ExecuteRequest(
            clan_create,
            new ClanCreateModel
            {
                FullName = $"The Merry Hammers {number}",
                ShortName = $"HAMR{number}",
                Language = "en_EN",
                Crest = new() { Patterns = [0, 0], Colors = [2, 5] },
                Desc = "We hammer, we laugh, and sometimes we hit the nail.",
                PrivateDesc = "The soup is on the anvil. The anvil is off.",
            }
        );

        string clan = turn.FindClan().Id;
        var candidates = turn.GetNeighbours()
            .FindAll(id => turn.ForPlayer(id).FindClan() == null)
            .TakeLast(MemberCount + JoinRequestCount)
            .ToList();
        foreach (int id in candidates)
            turn.ForPlayer(id).ExecuteRequest(clan_join, new ClanJoinRequestModel { Candidate = id, ClanId = clan });
        // An invitation accepts the request of a player who has already asked to join.
        foreach (int id in candidates.Take(MemberCount))
            turn.ExecuteRequest(clan_join, new ClanJoinRequestModel { Inviter = turn.Account.Id, Candidate = id });
    }
}
