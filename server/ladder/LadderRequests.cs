/*
 * Answers the client's questions about the season, the player's own standing and the ranking
 * lists, and pays out battle chests and season gifts. The lists come from the shared LadderPlace
 * records, which hold only rating and league; CreateRow adds the rest from each player's account.
 * Both page requests call CreateMissingNeighbours before they read the records, and then build
 * their reply with CreatePage. Both reward requests first use up the claim in the standing, and
 * then pass the rewards to GrantChestRewards.
 */
namespace Korvo.LocalServer;

/// <summary>Sends information about the ladder, even to players without access, and grants its rewards.</summary>
static class LadderRequests
{
    /// <summary>
    /// Limits the page size a client may ask for, and is also the fixed length of a league page,
    /// which has no further pages.
    /// </summary>
    const int MaxPageSize = 100;

    [Request(RemoteEventName.ladder_season)]
    static SeasonInfoCallbackModel GetSeasonInfo(Turn turn, SimpleStringDto request)
    {
        var season = turn.GetSeason();
        return new()
        {
            seasonId = $"{season.Number}",
            SeasonName = season.Name,
            SeasonStart = season.Start.ToUnixTimeSeconds(),
            SeasonEnd = season.End.ToUnixTimeSeconds(),
            SeasonTiers = turn.Content.Tables.Ladder.Leagues.ConvertAll(league => league.Tier),
        };
    }

    /// <summary>
    /// The cooldown is rounded up to whole seconds, so that the client does not see 0 before the
    /// new day: 0.2 seconds left are sent as 1.
    /// </summary>
    [Request(RemoteEventName.ladder_player)]
    static ExpandedLadderAccountModel GetLadderPlayer(Turn turn, SimpleStringDto request)
    {
        var standing = turn.GetUpdatedStanding();
        var ladder = turn.Content.Tables.Ladder;
        return new()
        {
            EloRating = standing.Rating,
            EloRatingDelta = standing.LastChange,
            MaxEloRating = standing.BestRating,
            TierId = standing.League,
            MaxTierId = standing.BestLeague,
            state = standing.State,
            CalibrationBattlesPlayed = standing.CalibrationBattlesPlayed,
            CalibrationBattlesNeeded = turn.GetCalibrationBattlesNeeded(standing),
            CurrentBattleCountForChest = standing.ChestWins,
            TargetBattleCountForChest = ladder.WinsForChest,
            RewardChestCollectedCount = GetChestsTakenToday(turn, standing),
            RewardChestDailyLimit = ladder.ChestsADay,
            RewardChestDailyCooldown = (long)Math.Ceiling((turn.Tomorrow - turn.Now).TotalSeconds),
            Wins = standing.Wins,
            Looses = standing.Losses,
            Place = GetRank(turn, turn.Account.Id),
            Price = ladder.Price,
        };
    }

    [Request(RemoteEventName.ladder_pvp_player)]
    static ShortLadderAccountModel GetShortLadderPlayer(Turn turn, SimpleStringDto request) =>
        new()
        {
            EloRating = turn.GetUpdatedStanding().Rating,
            TierId = turn.GetUpdatedStanding().League,
            Price = turn.Content.Tables.Ladder.Price,
        };

    [Request(RemoteEventName.ladder_page, ChangesOtherPlayers = true)]
    static LadderPageModel GetLadderPage(Turn turn, GlobalLadderLeaderboardRequestDto request)
    {
        // The upper limit of the page number prevents an overflow below.
        turn.Require(request.PageNo is > 0 and < 100_000 && request.PageSize is > 0 and <= MaxPageSize);
        turn.CreateMissingNeighbours();

        // Page 3 with 20 rows skips 40. The highest allowed request, page 99,999 with 100 rows,
        // skips 9,999,800, which fits into an int.
        int skipped = (request.PageNo - 1) * request.PageSize;
        var places = turn.GetRecords<LadderPlace>().GetTop(nameof(LadderPlace.Rating), request.PageSize, skipped);
        return CreatePage(turn, request.PageNo, request.PageSize, places, skipped);
    }

    [Request(RemoteEventName.ladder_tier, ChangesOtherPlayers = true)]
    static LadderPageModel GetLeaguePage(Turn turn, LadderLeagueRequestDto request)
    {
        // An unknown league is refused instead of being answered with an empty page.
        turn.Require(turn.FindLeague(request.TierId) != null);
        turn.CreateMissingNeighbours();

        var places = turn.GetRecords<LadderPlace>()
            .Where(nameof(LadderPlace.League), request.TierId)
            .OrderByDescending(place => place.Rating)
            .Take(MaxPageSize);
        // With nothing skipped, the best player of the league gets place 1 here, whatever his
        // place on the whole ladder is. The player's own row still carries his rank among all
        // leagues, because CreatePage takes it from GetRank.
        return CreatePage(turn, pageNumber: 1, MaxPageSize, [.. places], skipped: 0);
    }

    [Request(RemoteEventName.battle_chest_reward)]
    static RewardResultModel OpenChest(Turn turn, SimpleStringDto request)
    {
        var standing = turn.GetUpdatedStanding();
        var ladder = turn.Content.Tables.Ladder;
        // Must be read before ChestDay is set to today below. Otherwise, yesterday's count would
        // be taken for today's.
        int takenToday = GetChestsTakenToday(turn, standing);
        turn.Require(standing.ChestWins >= ladder.WinsForChest, "error_chest_not_earned");
        turn.Require(takenToday < ladder.ChestsADay, "error_chest_limit");

        // Surplus wins are not carried over: if 5 wins are needed and the player has 7, he starts
        // again from 0.
        standing.ChestWins = 0;
        // Continues from today's count, not from the stored one. If 3 chests were taken yesterday,
        // the first one today stores 1.
        standing.ChestsTaken = takenToday + 1;
        standing.ChestDay = GetToday(turn);

        // A chest that was full at the end of an earlier season still belongs to the league of that season.
        var league = turn.FindLeague(standing.ChestLeague) ?? turn.GetLeague(standing);
        // The remembered league counts for one chest only. While it is null, a chest is rolled
        // from the player's current league.
        standing.ChestLeague = null;
        return GrantChestRewards(turn, turn.RollLoot(league.Tier.PossibleBattleReward));
    }

    [Request(RemoteEventName.ladder_reward_take)]
    static RewardResultModel CollectSeasonReward(Turn turn, TakeLadderRewardRequestDto request)
    {
        var gift =
            turn.Account.Standing.SeasonGifts.Find(waiting => waiting.Id == request.LadderRewardId)
            ?? throw new Refusal("error_season_gift");
        // A repeated request with the same id no longer finds the gift and is refused, so it is
        // paid once.
        turn.Account.Standing.SeasonGifts.Remove(gift);
        turn.Refresh(RemoteEventName.player);
        return GrantChestRewards(turn, gift.Rewards);
    }

    /// <summary>Grants rewards as the contents of one ladder chest. Chests among them are opened too.</summary>
    static RewardResultModel GrantChestRewards(Turn turn, List<ShortItemDto> rewards)
    {
        // A chest with a value of 3 is rolled three times, and other rewards pass through
        // unchanged. The query is lazy: each enumeration of it would roll again, so it should be
        // consumed only once.
        var loot = rewards.SelectMany(reward =>
            reward.Type == ItemType.LOOTBOX
                ? Enumerable.Range(0, (int)reward.Value).SelectMany(_ => turn.RollChest(reward.Id))
                : [reward]
        );
        var items = turn.GrantBeyondLimits(loot).MergeStacks();
        turn.RememberUntilSeen(items); // in case the reply gets lost
        return new() { RewardContainer = new LadderRewardContainer { Reward = items } };
    }

    static DateOnly GetToday(Turn turn) => DateOnly.FromDateTime(turn.Today.Date);

    /// <summary>
    /// The stored count is valid only for the day in ChestDay. On another day it counts as 0,
    /// without any timer that resets it.
    /// </summary>
    static int GetChestsTakenToday(Turn turn, Standing standing) =>
        standing.ChestDay == GetToday(turn) ? standing.ChestsTaken : 0;

    [EventHandler]
    static void OnAccountDeleted(Turn turn, AccountDeleted deleted)
    {
        // The ladder entry is a shared record of its own. If it stayed, the lists would still
        // contain the deleted player, and CreateRow would ask for his account. A player who never
        // got a league may have no entry.
        var places = turn.GetRecords<LadderPlace>();
        if (places.Find($"{turn.Account.Id}") is { } place)
            places.Remove(place);
    }

    /// <summary>The player's position on the ladder, counted from 1; 0 if he is not on it.</summary>
    static int GetRank(Turn turn, int playerId)
    {
        var places = turn.GetRecords<LadderPlace>();
        return places.Find($"{playerId}") is { } place ? places.GetRank(nameof(LadderPlace.Rating), place.Rating) : 0;
    }

    /// <summary>
    /// The index starts at 0, hence the added 1: after 40 skipped rows, the first row has place 41.
    /// The player's own row is looked up separately, since he may not be on this page, and is null
    /// if he has no ladder entry.
    /// </summary>
    static LadderPageModel CreatePage(Turn turn, int pageNumber, int pageSize, List<LadderPlace> places, int skipped) =>
        new()
        {
            PageNo = pageNumber,
            PageSize = pageSize,
            Page = [.. places.Select((place, index) => CreateRow(turn, place, skipped + index + 1))],
            PlayerAccountLadder = turn.GetRecords<LadderPlace>().Find($"{turn.Account.Id}") is { } own
                ? CreateRow(turn, own, GetRank(turn, own.Player))
                : null,
        };

    internal static LadderTopAccountInfoModel CreateRow(Turn turn, LadderPlace place, int rank)
    {
        // Runs once for each row, so a full page looks up 100 accounts.
        var account = turn.ForPlayer(place.Player).Account;
        return new()
        {
            PlayerId = place.Player,
            PlayerName = account.Info.Name,
            Avatar = account.Info.Avatar,
            Frame = account.Info.Frame,
            Place = rank,
            EloRating = place.Rating,
            TierId = place.League,
            Wins = account.Standing.Wins,
            Losses = account.Standing.Losses,
            MaxEloRating = account.Standing.BestRating,
            MaxTierId = account.Standing.BestLeague,
        };
    }
}
