namespace Korvo.Social;

using Korvo.Remote;

/// <summary>An open request to join a clan, or an invitation to one.</summary>
public abstract class ClanRequestEntity
{
    public abstract string RequestId { get; }

    [Unused]
    public abstract ClanRequestJoinStatus CandidateStatus { get; }

    [Unused]
    public abstract ClanRequestJoinStatus ApproverStatus { get; }

    [Unused]
    public abstract ClanRequestJoinStatus RequestStatus { get; }

    /// <summary>What can be done with it, made anew at every look.</summary>
    public abstract List<ClanButton> TooltipButtons { get; }
}

/// <summary>A request that follows the server's record as long as it is open.</summary>
public abstract class ClanRequestEntity<TRecord>(TRecord record) : ClanRequestEntity
    where TRecord : BaseJoinRequestDTO
{
    protected TRecord Record { get; private set; } = record;

    public sealed override string RequestId => Record.RequestId;

    [Unused]
    public sealed override ClanRequestJoinStatus CandidateStatus => Record.CandidateStatus;

    [Unused]
    public sealed override ClanRequestJoinStatus ApproverStatus => Record.ApproverStatus;

    [Unused]
    public sealed override ClanRequestJoinStatus RequestStatus => Record.RequestStatus;

    public virtual void UpdateData(TRecord record) => Record = record;
}

static class ClanRequests
{
    /// <summary>
    /// Takes over what the server names: open requests come or are renewed, answered ones go. All others stay as they
    /// are.
    /// </summary>
    public static void Merge<TRecord, TEntity>(
        this OrderedDictionary<string, TEntity> known,
        List<TRecord> records,
        Func<TRecord, TEntity> create
    )
        where TRecord : BaseJoinRequestDTO
        where TEntity : ClanRequestEntity<TRecord>
    {
        foreach (var record in records.Where(record => record.RequestId != null))
            if (record.RequestStatus != ClanRequestJoinStatus.OPEN)
                known.Remove(record.RequestId);
            else if (known.TryGetValue(record.RequestId, out var entity))
                entity.UpdateData(record);
            else
                known.Add(record.RequestId, create(record));
    }
}
