namespace Korvo.LocalServer;

using Newtonsoft.Json;

/// <summary>
/// Requests and invitations to join a clan. Answered ones are still sent for some days, because the client only removes
/// a request when it receives the answer.
/// </summary>
static class JoinRequests
{
    /// <summary>The maximum of open requests of one player, and of open invitations of one clan.</summary>
    const int MostOpen = 20;

    static readonly TimeSpan TimeToHear = TimeSpan.FromDays(3);

    // ---- new requests ----

    /// <summary>
    /// Creates a request of a player, or an invitation if the request has an <c>Inviter</c>. A player whom the other
    /// side has already asked joins at once.
    /// </summary>
    [Request(RemoteEventName.clan_join, ReachesOthers = true)]
    static void Ask(Turn turn, ClanJoinRequestModel request)
    {
        if (request.Inviter == null)
            AskFor(turn, request);
        else
            Invite(turn, request);
    }

    static void AskFor(Turn turn, ClanJoinRequestModel request)
    {
        turn.Require(request.Candidate == turn.Account.Id);
        turn.Require(turn.Clan() == null, "error_clan_already_in");
        var clan = turn.GetRecords<Clan>().Find(request.ClanId) ?? throw new Refusal("error_clan_gone");
        turn.Require(turn.HasRoom(clan), "error_clan_full");
        var open = OpenFor(turn);
        if (!open.Exists(one => one.Clan == clan.Id && one.IsInvitation))
        {
            turn.Require(!turn.ForPlayer(clan.Leader).HasBlocked(turn.Account.Id), "error_clan_unwilling");
            turn.Require(turn.Account.SquadPower >= clan.MinimalPower, "error_clan_power");
            if (!clan.AutoJoin)
            {
                turn.Require(!open.Exists(one => one.Clan == clan.Id), "error_clan_asked");
                turn.Require(open.Count(one => !one.IsInvitation) < MostOpen, "error_clan_asks_too_many");
                Open(turn, clan, turn, inviter: 0);
                return;
            }
        }
        Admit(turn, clan);
    }

    static void Invite(Turn turn, ClanJoinRequestModel request)
    {
        var clan = turn.LedClan();
        turn.Require(request.Inviter == turn.Account.Id && (request.ClanId ?? clan.Id) == clan.Id);
        var candidate = turn.ForPlayer(request.Candidate);
        turn.Require(candidate.Clan() == null, "error_clan_candidate_taken");
        turn.Require(!candidate.HasBlocked(turn.Account.Id), "error_clan_candidate_unwilling");
        turn.Require(turn.HasRoom(clan), "error_clan_own_full");
        var open = OpenFor(turn, clan);
        if (open.Exists(one => one.Candidate == request.Candidate && !one.IsInvitation))
        {
            Admit(candidate, clan);
            return;
        }
        turn.Require(!open.Exists(one => one.Candidate == request.Candidate), "error_clan_invited");
        turn.Require(open.Count(one => one.IsInvitation) < MostOpen, "error_clan_invites_too_many");
        Open(turn, clan, candidate, turn.Account.Id);
    }

    static void Open(Turn turn, Clan clan, Turn candidate, int inviter)
    {
        string id = $"{clan.Id}/{candidate.Account.Id}/{(inviter == 0 ? "request" : "invitation")}";
        var all = turn.GetRecords<JoinRequest>();
        var request =
            all.Find(id)
            ?? all.Add(
                new()
                {
                    Id = id,
                    Clan = clan.Id,
                    Candidate = candidate.Account.Id,
                }
            );
        request.Inviter = inviter;
        request.Time = turn.UnixNow;
        request.Status = ClanRequestJoinStatus.OPEN;
        turn.Realm.CancelTimer(Forget, id);
        Show(turn, request);
        if (inviter == 0)
            turn.ForPlayer(clan.Leader).Announce(new ClanRequested(id));
        else
            candidate.Announce(new ClanRequested(id));
    }

    /// <summary>Adds the player to a clan, and closes all his other requests and invitations.</summary>
    static void Admit(Turn candidate, Clan clan)
    {
        candidate.JoinClan(clan);
        var open = OpenFor(candidate).ToLookup(one => one.Clan == clan.Id);
        Close(candidate, open[true], ClanRequestJoinStatus.ACCEPTED);
        Close(candidate, open[false], ClanRequestJoinStatus.DECLINED);
    }

    // ---- answers ----

    /// <summary>Accepts or declines a request. Both sides can decline, but only the receiver can accept.</summary>
    [Request(RemoteEventName.clan_join_request_change_status, ReachesOthers = true)]
    static void Answer(Turn turn, ClanRequestChangeStatusModel request)
    {
        var asked = turn.GetRecords<JoinRequest>().Find(request.RequestId);
        turn.Require(asked?.Status == ClanRequestJoinStatus.OPEN, "error_clan_request_gone");
        bool isCandidate = asked.Candidate == turn.Account.Id;
        var clan = isCandidate ? turn.GetRecords<Clan>().Find(asked.Clan) : turn.LedClan();
        turn.Require(isCandidate || clan?.Id == asked.Clan, "error_clan_request_gone");
        switch (request.NewStatus)
        {
            case nameof(ChangeClanRequestStatus.ACCEPTED):
                turn.Require(isCandidate == asked.IsInvitation);
                turn.Require(clan != null, "error_clan_gone");
                turn.Require(turn.HasRoom(clan), isCandidate ? "error_clan_full" : "error_clan_own_full");
                Admit(turn.ForPlayer(asked.Candidate), clan);
                break;
            case nameof(ChangeClanRequestStatus.DECLINED):
                Close(turn, [asked], ClanRequestJoinStatus.DECLINED);
                break;
            default:
                throw new Refusal(Refusal.BadRequest);
        }
    }

    /// <summary>Declines all open requests of the player or, if he leads a clan, those of the clan.</summary>
    [Request(RemoteEventName.clan_decline_all_join_requests, ReachesOthers = true)]
    static void DeclineAll(Turn turn, DeclineAllJoinRequestModel request)
    {
        turn.Require(Enum.TryParse(request.Type, out JoinRequestType type) && Enum.IsDefined(type));
        var open = turn.Clan() == null ? OpenFor(turn) : OpenFor(turn, turn.LedClan());
        Close(
            turn,
            open.Where(one => type == JoinRequestType.ANY || one.IsInvitation == (type == JoinRequestType.INVITE)),
            ClanRequestJoinStatus.DECLINED
        );
    }

    internal static void Close(Turn turn, IEnumerable<JoinRequest> requests, ClanRequestJoinStatus status)
    {
        foreach (var request in requests.ToList())
        {
            request.Status = status;
            turn.Realm.Schedule(turn.Now + TimeToHear, Forget, request.Id);
            Show(turn, request);
        }
    }

    [TimerHandler("clan_request_forgotten")]
    static void Forget(Turn realm, string id)
    {
        if (realm.GetRecords<JoinRequest>().Find(id) is { } request)
            realm.GetRecords<JoinRequest>().Remove(request);
    }

    // ---- views ----

    /// <summary>Only the player's own requests and invitations, not those of his clan.</summary>
    internal static List<JoinRequest> OpenFor(Turn turn) => For(turn).FindAll(IsOpen);

    internal static List<JoinRequest> OpenFor(Turn turn, Clan clan) => For(turn, clan).FindAll(IsOpen);

    internal static List<JoinRequest> For(Turn turn) =>
        turn.GetRecords<JoinRequest>().Where(nameof(JoinRequest.Candidate), turn.Account.Id);

    internal static List<JoinRequest> For(Turn turn, Clan clan) =>
        turn.GetRecords<JoinRequest>().Where(nameof(JoinRequest.Clan), clan.Id);

    static bool IsOpen(JoinRequest request) => request.Status == ClanRequestJoinStatus.OPEN;

    static void Show(Turn turn, JoinRequest request)
    {
        turn.ForPlayer(request.Candidate).Refresh(RemoteEventName.clan_get_join_requests);
        if (turn.GetRecords<Clan>().Find(request.Clan) is { } clan)
            turn.ForPlayer(clan.Leader).Refresh(RemoteEventName.clan_get_join_requests);
    }

    [EventHandler]
    static void Change(Turn turn, SeenOtherwise seen)
    {
        var shown = OpenFor(turn);
        // The clan's requests and invitations show its name and emblem, and the inviter's name.
        if (seen is AppearanceChanged && turn.Clan() is { } clan)
            shown.AddRange(OpenFor(turn, clan));
        shown.ForEach(request => Show(turn, request));
    }

    [View(RemoteEventName.clan_get_join_requests)]
    internal static JoinRequestsResultModel Show(Turn turn)
    {
        var own = For(turn).ToLookup(request => request.IsInvitation, request => ForCandidate(turn, request));
        var clan = turn.Clan();
        var clans = (clan?.Leader == turn.Account.Id ? For(turn, clan) : []).ToLookup(
            request => request.IsInvitation,
            request => ForClan(turn, request)
        );
        return new()
        {
            PersonalReceivedRequests = [.. own[true]],
            PersonalSentRequests = [.. own[false]],
            СlanReceivedRequests = [.. clans[false]],
            СlanSentRequests = [.. clans[true]],
        };
    }

    static ClanJoinRequestDTO ForCandidate(Turn turn, JoinRequest request)
    {
        var clan = turn.GetRecords<Clan>().Find(request.Clan);
        return new()
        {
            RequestId = request.Id,
            RequestStatus = request.Status,
            CandidatePlayerId = request.Candidate,
            CandidateId = Account.NameOf(request.Candidate),
            ClanId = request.Clan,
            ClanName = clan?.NameFor(turn),
            ClanShortName = clan?.Tag,
            ClanCrest = clan?.Crest,
            Language = clan?.LanguageFor(turn),
            InviterId = request.IsInvitation ? Account.NameOf(request.Inviter) : null,
            InviterName = InviterOf(turn, request),
            InviteDate = request.Time,
        };
    }

    static MyClanJoinRequestDTO ForClan(Turn turn, JoinRequest request)
    {
        var candidate = turn.Server.Accounts.Exists(request.Candidate)
            ? turn.ForPlayer(request.Candidate).Account
            : null;
        return new()
        {
            RequestId = request.Id,
            RequestStatus = request.Status,
            CandidatePlayerId = request.Candidate,
            CandidateName = candidate?.Info.Name,
            CandidateAvatar = candidate?.Info.Avatar,
            CandidateFrame = candidate?.Info.Frame,
            CandidateSquadRating = candidate?.SquadPower ?? 0,
            InviterId = request.Inviter,
            InviterName = InviterOf(turn, request),
            InviteDate = request.Time,
        };
    }

    static string? InviterOf(Turn turn, JoinRequest request) =>
        request.IsInvitation && turn.Server.Accounts.Exists(request.Inviter)
            ? turn.ForPlayer(request.Inviter).Account.Info.Name
            : null;
}

/// <summary>A player's request to join a clan, or a clan's invitation to a player.</summary>
public sealed class JoinRequest : SharedRecord
{
    [Indexed]
    public required string Clan;

    [Indexed]
    public int Candidate;

    /// <summary>The player who has sent the invitation; 0 for a request of the candidate.</summary>
    public int Inviter;
    public long Time;
    public ClanRequestJoinStatus Status;

    [JsonIgnore]
    public bool IsInvitation => Inviter != 0;
}

/// <summary>A leader has received a request to join his clan, or a player has received an invitation.</summary>
public sealed record ClanRequested(string Request) : DomainEvent;
