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
    readonly AccountKind _kind;

    /// <summary>What others see of a player who was deleted. It is as new, and nothing of it is kept.</summary>
    readonly Dictionary<string, object> _fading = [];
    NewPlayer? _start;
    bool? _isNew;

    internal Account(int id, AccountKind kind, Transaction transaction)
    {
        Id = id;
        _kind = kind;
        _transaction = transaction;
    }

    public int Id { get; }

    public static string NameOf(int id) => $"player-{id}";

    /// <summary>Nothing had been kept before this turn: it is the first sign-in.</summary>
    public bool IsNew => _isNew ??= Server.Accounts.IsNew(Id);

    /// <summary>The server plays this account, not a person.</summary>
    public bool IsBot => _kind == AccountKind.Bot;

    GameServer Server => _transaction.EnsureOpen().Server;
    DynamicConfig Config => Server.Content.Config;

    /// <summary>A new id, which nothing else of any player has.</summary>
    public string NewUid() => $"{Id}-{++Serial.Last}";

    Counter Serial => Get<Counter>();

    /// <summary>A document that begins empty.</summary>
    T Get<T>([CallerMemberName] string name = "")
        where T : class, new() => Keep(name, () => new T());

    /// <summary>A document that begins as the tables say.</summary>
    T Get<T>(Func<NewPlayer, T> start, [CallerMemberName] string name = "")
        where T : class => Keep(name, () => start(_start ??= Server.Content.NewPlayer()));

    T Keep<T>(string name, Func<T> start)
        where T : class
    {
        if (_kind != AccountKind.Deleted)
            return _transaction.Documents.Get(new(Id, name), start);
        if (!_fading.TryGetValue(name, out var document))
            _fading[name] = document = start();
        return (T)document;
    }

    sealed class Counter
    {
        public long Last;
    }
}
