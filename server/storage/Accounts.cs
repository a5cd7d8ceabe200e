namespace Korvo.LocalServer;

using System.Security.Cryptography;
using System.Text;

/// <summary>
/// All accounts. The column <c>guest</c> tells their kind: a hash for a person, a text for a bot, and the id for a
/// deleted account, which stays because others may still refer to it.
/// </summary>
sealed class Accounts(Store store)
{
    internal const int MaxPlayers = 2000;

    public bool Exists(int id) => GetKind(id) != AccountKind.None;

    public AccountKind GetKind(int id) =>
        store.QueryScalar("SELECT typeof(guest) FROM accounts WHERE id = ?1", id) switch
        {
            null => AccountKind.None,
            "text" => AccountKind.Bot,
            "integer" => AccountKind.Deleted,
            _ => AccountKind.Person,
        };

    public bool IsBot(int id) => GetKind(id) == AccountKind.Bot;

    /// <summary>True if the account has no saved data yet.</summary>
    public bool IsNew(int id) => store.QueryScalar("SELECT 1 FROM documents WHERE account = ?1", id) == null;

    public bool IsFull => GetPlayerIds().Count >= MaxPlayers;

    /// <summary>All people who have ever signed in, without bots.</summary>
    public List<int> GetPlayerIds() =>
        store.Query(
            "SELECT id FROM accounts WHERE typeof(guest) = 'blob' AND EXISTS (SELECT 1 FROM documents WHERE account = id)",
            row => row.GetInt32(0)
        );

    /// <summary>People who are still at level 1, those with the least experience first.</summary>
    public List<int> GetBeginners() =>
        store.Query(
            """
            SELECT id FROM accounts JOIN documents ON account = id AND name = 'Info'
            WHERE typeof(guest) = 'blob' AND json_valid(body) AND json_extract(body, '$.Level') < 2
            ORDER BY json_extract(body, '$.Exp'), id
            """,
            row => row.GetInt32(0)
        );

    /// <summary>Finds or creates the account of a guest, by the secret on his device.</summary>
    public int GetOrCreateGuest(string secret) => FindGuest(secret) ?? Create(Hash(secret));

    /// <inheritdoc cref="GetOrCreateGuest(string)"/>
    public int GetOrCreateGuestByHash(byte[] hash) => Find(hash) ?? Create(hash);

    public int? FindGuest(string? secret) =>
        string.IsNullOrEmpty(secret) ? throw new Refusal(ServerError.ERROR_TOKEN_CLAIM_FAILED) : Find(Hash(secret));

    public int? FindBot(string key) => Find(key);

    public int CreateBot(string key) => Create(key);

    public void Delete(int id) => store.Execute("UPDATE accounts SET guest = id WHERE id = ?1", id);

    public static byte[] Hash(string? secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret ?? ""));

    int? Find(object key) => store.QueryInt("SELECT id FROM accounts WHERE guest = ?1", key);

    int Create(object key)
    {
        store.Execute("INSERT INTO accounts (guest) VALUES (?1)", key);
        return Find(key)!.Value;
    }
}

enum AccountKind
{
    None,
    Person,
    Bot,
    Deleted,
}
