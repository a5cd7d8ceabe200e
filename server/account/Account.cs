namespace Korvo.LocalServer;

using System.Runtime.CompilerServices;

/// <summary>
/// All that the server stores about one player, for the duration of one turn. Each subsystem adds its properties in its
/// own file. A property that calls <c>Get</c> is a document, stored under the property's name: it is loaded at the
/// first access, changed in place, and saved at the end of the turn if it has changed. If you rename the property, pass
/// the old name to <c>Get</c>.
/// </summary>
public sealed partial class Account : IPlayerProgress
{
    readonly Transaction _transaction;
    readonly AccountKind _kind;

    /// <summary>Default documents for a deleted player, to whom others may still refer. Never stored.</summary>
    readonly Dictionary<string, object> _defaultDocuments = [];
    NewPlayer? _newPlayer;
    bool? _isNew;

    internal Account(int id, AccountKind kind, Transaction transaction)
    {
        Id = id;
        _kind = kind;
        _transaction = transaction;
    }

    public int Id { get; }

    public static string FormatAccountId(int id) => $"player-{id}";

    /// <summary>True if the account had no saved data before this turn, as at the first sign-in.</summary>
    public bool IsNew => _isNew ??= Server.Accounts.IsNew(Id);

    /// <summary>True if the server plays this account instead of a person.</summary>
    public bool IsBot => _kind == AccountKind.Bot;

    GameServer Server => _transaction.ThrowIfClosed().Server;
    DynamicConfig Config => Server.Content.Config;

    /// <summary>Creates an id that is unique among all players.</summary>
    public string CreateUid() => $"{Id}-{++Serial.Last}";

    Counter Serial => Get<Counter>();

    /// <summary>Gets a document that is empty at first.</summary>
    T Get<T>([CallerMemberName] string name = "")
        where T : class, new() => GetDocument(name, () => new T());

    /// <summary>Gets a document whose initial state comes from the tables.</summary>
    T Get<T>(Func<NewPlayer, T> create, [CallerMemberName] string name = "")
        where T : class => GetDocument(name, () => create(_newPlayer ??= Server.Content.CreateNewPlayer()));

    T GetDocument<T>(string name, Func<T> create)
        where T : class
    {
        if (_kind != AccountKind.Deleted)
            return _transaction.Documents.Get(new(Id, name), create);

        if (!_defaultDocuments.TryGetValue(name, out var document))
        {
            document = create();
            _defaultDocuments.Add(name, document);
        }
        return (T)document;
    }

    sealed class Counter
    {
        public long Last;
    }
}
