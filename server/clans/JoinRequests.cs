namespace Korvo.LocalServer;

using Newtonsoft.Json;

/// <summary>
/// Requests and invitations to join a clan. Answered requests are still sent for some days, because the client only
/// removes a request when it receives the answer.
/// </summary>
static class JoinRequests
{
    /// <summary>The maximum of open requests of one player, and of open invitations of one clan.</summary>
    const int MaxOpenRequests = 20;

    static readonly TimeSpan ClosedRequestLifetime = TimeSpan.FromDays(3);

    // ---- new requests ----

    /// <summary>
    /// Creates a request of a player, or an invitation if the request has an <c>Inviter</c>. If the other side has
    /// already sent a request or invitation, the player joins at once.
    /// </summary>
    [Request(RemoteEventName.clan_join, ChangesOtherPlayers = true)]
    static void CreateJoinRequest(Turn turn, ClanJoinRequestModel message)
    {
        if (message.Inviter == null)
            RequestMembership(turn, message);
        else
            InvitePlayer(turn, message);
    }

    static void RequestMembership(Turn turn, ClanJoinRequestModel message)
    {
        turn.Require(message.Candidate == turn.Account.Id);
        turn.Require(turn.FindClan() == null, "error_clan_already_in");
        var clan = turn.GetRecords<Clan>().Find(message.ClanId) ?? throw new Refusal("error_clan_gone");
        turn.Require(turn.HasRoom(clan), "error_clan_full");

        var open = GetOpenRequests(turn);
        bool isInvited = open.Exists(request => request.Clan == clan.Id && request.IsInvitation);
        if (!isInvited)
        {
            turn.Require(!turn.ForPlayer(clan.Leader).HasBlocked(turn.Account.Id), "error_clan_unwilling");
            turn.Require(turn.Account.SquadPower >= clan.MinimalPower, "error_clan_power");
        }
        if (isInvited || clan.AutoJoin)
        {
            AdmitCandidate(turn, clan);
            return;
        }

        turn.Require(!open.Exists(request => request.Clan == clan.Id), "error_clan_asked");
        turn.Require(open.Count(request => !request.IsInvitation) < MaxOpenRequests, "error_clan_asks_too_many");
        CreateOrReopenRequest(turn, clan, inviterId: 0);
    }

    static void InvitePlayer(Turn turn, ClanJoinRequestModel message)
    {
        var clan = turn.GetClanAsLeader();
        bool isForOwnClan = message.ClanId == null || message.ClanId == clan.Id;
        turn.Require(message.Inviter == turn.Account.Id && isForOwnClan);
        var candidate = turn.ForPlayer(message.Candidate);
        turn.Require(candidate.FindClan() == null, "error_clan_candidate_taken");
        turn.Require(!candidate.HasBlocked(turn.Account.Id), "error_clan_candidate_unwilling");
        turn.Require(turn.HasRoom(clan), "error_clan_own_full");

        var open = GetOpenRequests(turn, clan);
        bool wantsToJoin = open.Exists(request => request.Candidate == message.Candidate && !request.IsInvitation);
        if (wantsToJoin)
        {
            AdmitCandidate(candidate, clan);
            return;
        }

        turn.Require(!open.Exists(request => request.Candidate == message.Candidate), "error_clan_invited");
        turn.Require(open.Count(request => request.IsInvitation) < MaxOpenRequests, "error_clan_invites_too_many");
        CreateOrReopenRequest(candidate, clan, inviterId: turn.Account.Id);
    }

    /// <param name="inviterId">See <see cref="JoinRequest.Inviter"/>.</param>
    static void CreateOrReopenRequest(Turn candidate, Clan clan, int inviterId)
    {
        bool isInvitation = inviterId != 0;
        string id = $"{clan.Id}/{candidate.Account.Id}/{(isInvitation ? "invitation" : "request")}";
        var requests = candidate.GetRecords<JoinRequest>();
        var request =
            requests.Find(id)
            ?? requests.Add(
                new()
                {
                    Id = id,
                    Clan = clan.Id,
                    Candidate = candidate.Account.Id,
                }
            );

        request.Inviter = inviterId;
        request.Time = candidate.UnixNow;
        request.Status = ClanRequestJoinStatus.OPEN;
        candidate.RealmTurn.CancelTimer(DeleteRequest, id);
        RefreshRequest(candidate, request);

        var receiver = isInvitation ? candidate : candidate.ForPlayer(clan.Leader);
        receiver.Publish(new ClanJoinRequested(id));
    }

    /// <summary>Adds the player to a clan, and closes all his other requests and invitations.</summary>
    static void AdmitCandidate(Turn candidate, Clan clan)
    {
        candidate.JoinClan(clan);
        var open = GetOpenRequests(candidate);
        CloseRequests(candidate, open.Where(request => request.Clan == clan.Id), ClanRequestJoinStatus.ACCEPTED);
        CloseRequests(candidate, open.Where(request => request.Clan != clan.Id), ClanRequestJoinStatus.DECLINED);
    }

    // ---- answers ----

    /// <summary>Accepts or declines a request. Both sides can decline, but only the receiver can accept.</summary>
    [Request(RemoteEventName.clan_join_request_change_status, ChangesOtherPlayers = true)]
    static void AnswerRequest(Turn turn, ClanRequestChangeStatusModel message)
    {
        var request = turn.GetRecords<JoinRequest>().Find(message.RequestId);
        turn.Require(request?.Status == ClanRequestJoinStatus.OPEN, "error_clan_request_gone");
        bool isCandidate = request.Candidate == turn.Account.Id;
        if (!isCandidate)
            turn.Require(turn.GetClanAsLeader().Id == request.Clan, "error_clan_request_gone");

        switch (message.NewStatus)
        {
            case nameof(ChangeClanRequestStatus.ACCEPTED):
                // The candidate receives an invitation, and the leader a request.
                bool isReceiver = request.IsInvitation ? isCandidate : !isCandidate;
                turn.Require(isReceiver);
                var clan = turn.GetRecords<Clan>().Find(request.Clan);
                turn.Require(clan != null, "error_clan_gone");
                // JoinClan checks this again, but its error is only for the candidate.
                turn.Require(turn.HasRoom(clan), isCandidate ? "error_clan_full" : "error_clan_own_full");
                AdmitCandidate(turn.ForPlayer(request.Candidate), clan);
                break;
            case nameof(ChangeClanRequestStatus.DECLINED):
                CloseRequests(turn, [request], ClanRequestJoinStatus.DECLINED);
                break;
            default:
                throw new Refusal(Refusal.BadRequest);
        }
    }

    /// <summary>Declines all open requests of the player or, if he leads a clan, those of the clan.</summary>
    [Request(RemoteEventName.clan_decline_all_join_requests, ChangesOtherPlayers = true)]
    static void DeclineAllRequests(Turn turn, DeclineAllJoinRequestModel message)
    {
        turn.Require(Enum.TryParse(message.Type, out JoinRequestType type) && Enum.IsDefined(type));
        var open = turn.FindClan() == null ? GetOpenRequests(turn) : GetOpenRequests(turn, turn.GetClanAsLeader());
        CloseRequests(turn, open.Where(HasType), ClanRequestJoinStatus.DECLINED);

        bool HasType(JoinRequest request) =>
            type switch
            {
                JoinRequestType.INVITE => request.IsInvitation,
                JoinRequestType.REQUEST => !request.IsInvitation,
                _ => true,
            };
    }

    internal static void CloseRequests(Turn turn, IEnumerable<JoinRequest> requests, ClanRequestJoinStatus status)
    {
        foreach (var request in requests.ToList())
        {
            request.Status = status;
            turn.RealmTurn.Schedule(turn.Now + ClosedRequestLifetime, DeleteRequest, request.Id);
            RefreshRequest(turn, request);
        }
    }

    [TimerHandler("clan_request_forgotten")]
    static void DeleteRequest(Turn realmTurn, string id)
    {
        var request = realmTurn.GetRecords<JoinRequest>().Find(id);
        if (request != null)
            realmTurn.GetRecords<JoinRequest>().Remove(request);
    }

    // ---- views ----

    /// <summary>Only the player's own requests and invitations, not those of his clan.</summary>
    internal static List<JoinRequest> GetOpenRequests(Turn turn) => GetRequests(turn).FindAll(IsOpen);

    internal static List<JoinRequest> GetOpenRequests(Turn turn, Clan clan) => GetRequests(turn, clan).FindAll(IsOpen);

    internal static List<JoinRequest> GetRequests(Turn turn) =>
        turn.GetRecords<JoinRequest>().Where(nameof(JoinRequest.Candidate), turn.Account.Id);

    internal static List<JoinRequest> GetRequests(Turn turn, Clan clan) =>
        turn.GetRecords<JoinRequest>().Where(nameof(JoinRequest.Clan), clan.Id);

    static bool IsOpen(JoinRequest request) => request.Status == ClanRequestJoinStatus.OPEN;

    static void RefreshRequest(Turn turn, JoinRequest request)
    {
        turn.ForPlayer(request.Candidate).Refresh(RemoteEventName.clan_get_join_requests);
        var clan = turn.GetRecords<Clan>().Find(request.Clan);
        if (clan != null)
            turn.ForPlayer(clan.Leader).Refresh(RemoteEventName.clan_get_join_requests);
    }

    /// <summary>Refreshes the open requests that show something of this player or his clan.</summary>
    [EventHandler]
    static void OnProfileChanged(Turn turn, PublicProfileChanged changed)
    {
        var requests = GetOpenRequests(turn);

        // The requests of his clan only show its name and emblem, and who has sent an invitation. A change of his power
        // does not affect them.
        var clan = turn.FindClan();
        if (changed is AppearanceChanged && clan != null)
            requests.AddRange(GetOpenRequests(turn, clan));

        requests.ForEach(request => RefreshRequest(turn, request));
    }

    [View(RemoteEventName.clan_get_join_requests)]
    internal static JoinRequestsResultModel GetJoinRequests(Turn turn)
    {
        var requests = GetRequests(turn);
        var clan = turn.FindClan();
        var clanRequests = clan?.Leader == turn.Account.Id ? GetRequests(turn, clan) : [];
        return new()
        {
            PersonalReceivedRequests = GetPersonalDtos(isInvitation: true),
            PersonalSentRequests = GetPersonalDtos(isInvitation: false),
            // The first letter of these two names is Cyrillic.
            СlanReceivedRequests = GetClanDtos(isInvitation: false),
            СlanSentRequests = GetClanDtos(isInvitation: true),
        };

        List<ClanJoinRequestDTO> GetPersonalDtos(bool isInvitation) =>
            requests
                .FindAll(request => request.IsInvitation == isInvitation)
                .ConvertAll(request => CreateDtoForCandidate(turn, request));

        List<MyClanJoinRequestDTO> GetClanDtos(bool isInvitation) =>
            clanRequests
                .FindAll(request => request.IsInvitation == isInvitation)
                .ConvertAll(request => CreateDtoForLeader(turn, request));
    }

    static ClanJoinRequestDTO CreateDtoForCandidate(Turn turn, JoinRequest request)
    {
        var clan = turn.GetRecords<Clan>().Find(request.Clan);
        return new()
        {
            RequestId = request.Id,
            RequestStatus = request.Status,
            CandidatePlayerId = request.Candidate,
            CandidateId = Account.FormatAccountId(request.Candidate),
            ClanId = request.Clan,
            ClanName = clan?.GetName(turn),
            ClanShortName = clan?.Tag,
            ClanCrest = clan?.Crest,
            Language = clan?.GetLanguage(turn),
            InviterId = request.IsInvitation ? Account.FormatAccountId(request.Inviter) : null,
            InviterName = FindInviterName(turn, request),
            InviteDate = request.Time,
        };
    }

    static MyClanJoinRequestDTO CreateDtoForLeader(Turn turn, JoinRequest request)
    {
        var candidate = turn.ForPlayer(request.Candidate).Account;
        return new()
        {
            RequestId = request.Id,
            RequestStatus = request.Status,
            CandidatePlayerId = request.Candidate,
            CandidateName = candidate.Info.Name,
            CandidateAvatar = candidate.Info.Avatar,
            CandidateFrame = candidate.Info.Frame,
            CandidateSquadRating = candidate.SquadPower,
            InviterId = request.Inviter,
            InviterName = FindInviterName(turn, request),
            InviteDate = request.Time,
        };
    }

    static string? FindInviterName(Turn turn, JoinRequest request) =>
        request.IsInvitation ? turn.ForPlayer(request.Inviter).Account.Info.Name : null;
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
public sealed record ClanJoinRequested(string Request) : DomainEvent;
