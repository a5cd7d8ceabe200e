namespace Korvo.LocalServer;

/// <summary>
/// The key of a document. The owner is the id of an account. For a shared record, it is the name of the record's kind,
/// and the name is the record's id.
/// </summary>
readonly record struct DocumentKey(object Owner, string Name)
{
    public bool BelongsTo(object owner) => Owner.Equals(owner);

    public bool IsOfAccount => Owner is int;

    public override string ToString() =>
        IsOfAccount ? $"The document {Name} of player {Owner}" : $"The record {Owner} {Json.Write(Name)}";
}
