namespace Korvo.Social;

using Korvo.Remote;

/// <summary>An unanswered request to join a clan, or an unanswered invitation.</summary>
public abstract class ClanRequestEntity
{
    public abstract string RequestId { get; }

    [Unused]
    public abstract ClanRequestJoinStatus CandidateStatus { get; }

    [Unused]
    public abstract ClanRequestJoinStatus ApproverStatus { get; }

    [Unused]
    public abstract ClanRequestJoinStatus RequestStatus { get; }

    /// <summary>The actions for the request. Each access creates new objects.</summary>
    public abstract List<ClanButton> TooltipButtons { get; }
}

/// <summary>A request that can be updated with a new record from the server.</summary>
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
    /// Adds or updates the requests from the list. Removes those that the list marks as answered. Requests that are
    /// missing in the list do not change.
    /// </summary>
    public static void Merge<TRecord, TEntity>(
        this OrderedDictionary<string, TEntity> known,
        List<TRecord> records,
        Func<TRecord, TEntity> create
    )
        where TRecord : BaseJoinRequestDTO
        where TEntity : ClanRequestEntity<TRecord>
    {
        foreach (var record in records)
        {
            if (record.RequestId == null)
                continue; // A damaged record: it must not prevent the others from being read.

            if (record.RequestStatus != ClanRequestJoinStatus.OPEN)
                known.Remove(record.RequestId);
            else if (known.TryGetValue(record.RequestId, out var entity))
                entity.UpdateData(record);
            else
                known.Add(record.RequestId, create(record));
        }
    }
}
