namespace Korvo.LocalServer;

/// <summary>The clan data for clients: everything about the player's own clan, and the public part of others.</summary>
static class ClanViews
{
    const int MaxResults = 30;
    const int MaxSearchLength = 64;

    /// <summary>The player's own clan. If he has none, the record is empty.</summary>
    [View(RemoteEventName.clan_get_member_info)]
    public static ClanPrivateModel GetOwnClan(Turn turn) =>
        new() { ClanPrivateInfo = turn.FindClan() is { } clan ? CreatePrivateData(turn, clan) : null };

    static ClanPrivateData CreatePrivateData(Turn turn, Clan clan)
    {
        var members = clan.Members.ConvertAll(member => CreateMemberDto(turn, clan, member));
        return new()
        {
            Id = clan.Id,
            Name = clan.GetName(turn),
            ShortName = clan.Tag,
            Language = clan.GetLanguage(turn),
            Crest = clan.Crest,
            Desc = clan.GetDescription(turn),
            PrivateDesc = clan.GetPrivateDescription(turn),
            CreateDate = clan.Founded,
            MinimalPower = clan.MinimalPower,
            AutoJoin = clan.AutoJoin,
            MembersCount = members.Count,
            Members = members,
            // The sum of the current values, so that it matches the power of each member above. The power that other
            // players see can be some hours old.
            ClanPower = members.Sum(member => member.SquadRating),
        };
    }

    static ClanMemberDTO CreateMemberDto(Turn turn, Clan clan, ClanMember member)
    {
        var other = turn.ForPlayer(member.Player);
        var info = other.Account.Info;
        return new()
        {
            AccountId = Account.FormatAccountId(member.Player),
            PlayerId = member.Player,
            Name = info.Name,
            Avatar = info.Avatar,
            Frame = info.Frame,
            SquadRating = other.Account.SquadPower,
            Role = clan.Leader == member.Player ? ClanRoles.LEADER : ClanRoles.MEMBER,
            JoinDate = member.Since,
            CanHaveDuel = turn.CanDuel(other),
            Invested = other.Account.TotalInvested,
            HonorPoints = (int)Math.Min(other.Account.Aid.Honour, int.MaxValue),
            InflictedWounds = other.Account.ClanBoss.Wounds,
        };
    }

    public static PublicClanDTO ToPublicDto(this Clan clan, Turn turn) =>
        new()
        {
            Id = clan.Id,
            Name = clan.GetName(turn),
            ShortName = clan.Tag,
            Language = clan.GetLanguage(turn),
            Crest = clan.Crest,
            Desc = clan.GetDescription(turn),
            CreateDate = clan.Founded,
            MinimalPower = clan.MinimalPower,
            AutoJoin = clan.AutoJoin,
            ClanPower = clan.Power,
            MembersCount = clan.Members.Count,
            MembersLimit = turn.Content.Tables.Clans.Members,
        };

    [Request(RemoteEventName.clan_get_public_info)]
    static PublicClanInfoRemoteModel GetPublicInfo(Turn turn, ClanPublicInfoModel request) =>
        new()
        {
            ClanPublicInfo =
                turn.GetRecords<Clan>().Find(request.ClanId)?.ToPublicDto(turn) ?? throw new Refusal("error_clan_gone"),
        };

    /// <summary>
    /// Suggests clans. Those that the player can join come first, sorted by how close their average power is to his.
    /// </summary>
    [Request(RemoteEventName.clan_get_selection_public_info, ChangesOtherPlayers = true)]
    static SearchClanResultModel GetSuggestedClans(Turn turn, BaseClanRequestModel request)
    {
        turn.CreateMissingNeighbourClans();

        int power = turn.Account.SquadPower;
        var clans = GetClans(turn)
            .OrderByDescending(clan => turn.HasRoom(clan) && clan.MinimalPower <= power)
            .ThenBy(clan => Math.Abs(clan.Power / clan.Members.Count - power));
        return CreateSearchResult(turn, clans);
    }

    /// <summary>
    /// Finds clans by a part of the name or by the whole tag. Clans that require less power of new members than the
    /// request says are left out.
    /// </summary>
    [Request(RemoteEventName.clan_search, ChangesOtherPlayers = true)]
    static SearchClanResultModel SearchClans(Turn turn, ClanSearchModel request)
    {
        string text = ChatText.GetComparisonKey(request.Name);
        turn.Require(text.Length is >= ClanRules.MinSearchLength and <= MaxSearchLength, "error_clan_search");

        turn.CreateMissingNeighbourClans();
        return CreateSearchResult(turn, GetClans(turn).Where(clan => MatchesName(clan) && MatchesFilter(clan)));

        bool MatchesName(Clan clan) =>
            ChatText.GetComparisonKey(clan.GetName(turn)).Contains(text, StringComparison.Ordinal)
            || ChatText.GetComparisonKey(clan.Tag) == text;

        bool MatchesFilter(Clan clan) =>
            (request.Language == null || clan.GetLanguage(turn) == request.Language)
            && (clan.AutoJoin || !request.FreeEnter)
            && clan.MinimalPower >= request.MinimalPower;
    }

    /// <summary>All clans, sorted by name.</summary>
    static IEnumerable<Clan> GetClans(Turn turn) =>
        turn.GetRecords<Clan>().GetTop(nameof(Clan.PlainName), int.MaxValue).AsEnumerable().Reverse();

    static SearchClanResultModel CreateSearchResult(Turn turn, IEnumerable<Clan> clans) =>
        new() { SearchResult = [.. clans.Take(MaxResults).Select(clan => clan.ToPublicDto(turn))] };
}
