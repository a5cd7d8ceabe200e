namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The player's own clan. The object is not replaced until the player leaves the clan.</summary>
public sealed class MyClanEntity : BaseClanEntity
{
    const int TopMembersCount = 3;

    readonly ClanContext _context;
    readonly ClanMembersFactory _membersFactory;
    readonly ClanRequestEntityFactory _requestFactory;
    readonly MemberSortingComparer _memberComparer = new();
    ClanPrivateData _data;
    ClanHeraldicEntity _heraldic;

    public MyClanEntity(
        ClanPrivateData data,
        ClanContext context,
        ClanMembersFactory membersFactory,
        ClanRequestEntityFactory requestFactory
    )
    {
        _context = context;
        _membersFactory = membersFactory;
        _requestFactory = requestFactory;
        UpdateData(data);
    }

    public override string ClanId => _data.Id;
    public override string ClanName => _data.Name;
    public override int ClanPower => _data.ClanPower;
    public override string ClanAlias => _data.ShortName;
    public override string Description => _data.Desc;
    public override string LanguageAlias => Localization.GetAlias(_data.Language);
    public override int FromPower => _data.MinimalPower;
    public override bool IsOurClan => true;
    public override ClanHeraldicEntity ClanHeraldic => _heraldic;
    public override bool IsRequestSent => false;

    /// <summary>The code of the clan's language.</summary>
    public string Language => _data.Language;
    public string PublicDescription => Description;
    public string PrivateDescription => _data.PrivateDesc;

    /// <summary>Whether players with enough power can join without a request.</summary>
    public bool AutoJoin => _data.AutoJoin;

    // ---- members ----

    public List<ClanMemberEntity> Members { get; private set; } = [];

    /// <summary>The selected <see cref="MembersSortingEnum"/>.</summary>
    public int CurrentMemberSortingIndex { get; private set; }

    /// <summary>The members who have helped most.</summary>
    public List<ClanMemberEntity> AidTopMebmers => GetAidTopMembers();
    public ClanMemberEntity PlayerClanMemberEntity => Members.Find(member => member.IsPlayerMemberEntity);

    /// <summary>The player's role in the clan.</summary>
    public ClanRoles Role => PlayerClanMemberEntity?.Role ?? ClanRoles.MEMBER;

    public void UpdateData(ClanPrivateData data)
    {
        _data = data;
        _heraldic = _context.Emblems.Create(data.Crest);
        Members = data.Members.ConvertAll(_membersFactory.CreateClanMember);
        SortMembers(CurrentMemberSortingIndex);

        // Only the leader receives requests. The player may no longer be the leader.
        if (Role != ClanRoles.LEADER)
        {
            ReceivedRequests.Clear();
            SentRequests.Clear();
        }
    }

    /// <summary>Sorts the members, and numbers them in this order.</summary>
    /// <param name="sortIndex">A <see cref="MembersSortingEnum"/>.</param>
    public void SortMembers(int sortIndex)
    {
        CurrentMemberSortingIndex = sortIndex;
        _memberComparer.SortingIndex = (MembersSortingEnum)sortIndex;
        Members.SortStable(_memberComparer);
        foreach (var (index, member) in Members.Index())
            member.ClanPlace = index + 1;
    }

    public List<ClanMemberEntity> GetAidTopMembers() =>
        [.. Members.OrderByDescending(member => member.HonorPoints).Take(TopMembersCount)];

    // ---- requests to join, which only the leader receives ----

    /// <summary>The players who have asked to join, by the id of the request.</summary>
    public OrderedDictionary<string, MyClanReceivedJoinRequestEntity> ReceivedRequests { get; } = [];

    /// <summary>The players whom the clan has invited, by the id of the invitation.</summary>
    public OrderedDictionary<string, MyClanSentJoinRequestEntity> SentRequests { get; } = [];
    public bool IsEmptyReceivedRequests => ReceivedRequests.Count == 0;
    public bool IsEmptySentRequests => SentRequests.Count == 0;

    [Unused]
    public bool IsShowEmptyRequestsState => IsEmptyReceivedRequests && IsEmptySentRequests;

    public void UpdateRequestData(JoinRequestsResultModel result)
    {
        if (Role != ClanRoles.LEADER)
            return;

        // The first letter of both members of the record is Cyrillic.
        ReceivedRequests.Merge(result.СlanReceivedRequests, _requestFactory.CreateMyClanReceivedJoinRequestEntity);
        SentRequests.Merge(result.СlanSentRequests, _requestFactory.CreateMyClanSentJoinRequestEntity);
        _context.Raise(UPDATE_FRIENDS_UI); // The friends screen marks players whom the clan has invited.
    }

    public sealed class Factory : Factory<ClanPrivateData, MyClanEntity>;
}
