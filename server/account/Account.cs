namespace Korvo.LocalServer;

using System.Runtime.CompilerServices;

/// <summary>
/// Everything the server keeps about one player, for the length of one turn. Each subsystem adds its properties in a
/// file of its own. A property that calls <c>Get</c> is a document, stored under the property's name: read when it is
/// first asked for, changed in place, and written at the end of the turn that changed it.
/// </summary>
public sealed partial class Account : IPlayerProgress
{
    readonly Transaction _transaction;
    NewPlayer _start;
    bool? _isNew;

    internal Account(int id, Transaction transaction)
    {
        Id = id;
        _transaction = transaction;
    }

    public int Id { get; }

    public static string NameOf(int id) => $"player-{id}";

    /// <summary>Nothing had been kept before this turn: it is the first sign-in.</summary>
    public bool IsNew => _isNew ??= Server.Accounts.IsNew(Id);

    /// <summary>The server plays this account, not a person.</summary>
    public bool IsStandIn => Server.Accounts.IsStandIn(Id);

    GameServer Server => _transaction.Open().Server;
    DynamicConfig Config => Server.Content.Config;

    /// <summary>A new id, which nothing else of any player has.</summary>
    public string NewUid() => $"{Id}-{++Serial.Last}";

    Counter Serial => Get<Counter>();

    /// <summary>A document that begins empty.</summary>
    T Get<T>([CallerMemberName] string name = null)
        where T : class, new() => _transaction.Documents.Get(new(Id, name), () => new T());

    /// <summary>A document that begins as the tables say.</summary>
    T Get<T>(Func<NewPlayer, T> start, [CallerMemberName] string name = null)
        where T : class =>
        _transaction.Documents.Get(new(Id, name), () => start(_start ??= Server.Content.NewPlayer()));

    sealed class Counter
    {
        public long Last;
    }
}
