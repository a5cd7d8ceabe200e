namespace Korvo.LocalServer;

using System.Security.Cryptography;
using System.Text;

/// <summary>
/// Who has an account. A guest is known by the hash of a secret, a stand-in by a text, which no hash can equal.
/// </summary>
sealed class Accounts(Store store)
{
    internal const int Most = 2000;

    public bool Exists(int id) => store.Ask("SELECT 1 FROM accounts WHERE id = ?1", id) != null;

    public bool IsStandIn(int id) =>
        store.Ask("SELECT 1 FROM accounts WHERE id = ?1 AND typeof(guest) = 'text'", id) != null;

    /// <summary>Whether nothing has been stored for an account yet.</summary>
    public bool IsNew(int id) => store.Ask("SELECT 1 FROM documents WHERE account = ?1", id) == null;

    /// <summary>Finds or creates the account of a guest, by the secret that the device has kept.</summary>
    public int Guest(string secret)
    {
        if (string.IsNullOrEmpty(secret))
            throw new Refusal(ServerError.ERROR_TOKEN_CLAIM_FAILED);
        if (Find(Hash(secret)) is { } known)
            return known;
        if ((long)store.Ask("SELECT count(*) FROM accounts") >= Most)
            throw new Refusal(Refusal.ServerFull);
        return Create(Hash(secret));
    }

    public int? FindStandIn(string key) => Find(key);

    public int CreateStandIn(string key) => Create(key);

    public static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret ?? ""));

    int? Find(object key) => (int?)(long?)store.Ask("SELECT id FROM accounts WHERE guest = ?1", key);

    int Create(object key)
    {
        store.Change("INSERT INTO accounts (guest) VALUES (?1)", key);
        return Find(key).Value;
    }
}
