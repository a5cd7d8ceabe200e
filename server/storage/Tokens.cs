namespace Korvo.LocalServer;

using System.Security.Cryptography;

/// <summary>
/// The tokens with which players sign in. Only their hashes are stored, so that nobody can sign in with a copy of the
/// database. All changes are saved or undone with the turn or web page that makes them.
/// </summary>
sealed class Tokens(Store store, Accounts accounts, TimeProvider time)
{
    const int MaxTokensPerAccount = 16;
    const int MaxNewcomers = 4096;
    const int MaxDeviceLength = 200;

    /// <summary>How long a token stays valid without being used.</summary>
    static readonly TimeSpan Lifetime = TimeSpan.FromDays(30);

    /// <summary>The expiry date for clients, which cannot know the real one: each use of a token prolongs it.</summary>
    static readonly long NeverExpires = DateTimeOffset.MaxValue.ToUnixTimeSeconds();

    long Now => time.GetUtcNow().ToUnixTimeSeconds();
    long ExpiryIfUnused => Now + (long)Lifetime.TotalSeconds;

    /// <summary>The last player who has received or used a token, of those who have ever signed in.</summary>
    public int? LastPlayer =>
        store.QueryInt(
            """
            SELECT account FROM tokens WHERE EXISTS (SELECT 1 FROM documents WHERE account = tokens.account)
            ORDER BY expires DESC LIMIT 1
            """
        );

    public AuthTokenData Issue(int accountId)
    {
        var issued = CreateToken();
        // An expired token is kept for a while, so that its owner learns that it has expired.
        store.Execute("DELETE FROM tokens WHERE expires < ?1", Now - (long)Lifetime.TotalSeconds);
        // Makes room for the new token. The ones that were issued or used last are kept, because each use prolongs a
        // token. LIMIT -1 means all after the OFFSET.
        store.Execute(
            "DELETE FROM tokens WHERE token IN (SELECT token FROM tokens WHERE account = ?1 ORDER BY expires DESC LIMIT -1 OFFSET ?2)",
            accountId,
            MaxTokensPerAccount - 1
        );

        StoreToken(issued.Token, accountId, ExpiryIfUnused);
        return issued;
    }

    /// <summary>
    /// Creates a token for a guest. If he has no account yet, it is only created when he signs in with the token. The
    /// server keeps a few thousand of such tokens, so that nobody can fill it with invented guests.
    /// </summary>
    /// <param name="guestSecret">The secret on his device.</param>
    public AuthTokenData IssueToGuest(string guestSecret)
    {
        if (accounts.FindGuest(guestSecret) is { } known)
            return Issue(known);
        var issued = CreateToken();
        store.Execute(
            "INSERT INTO newcomers (token, guest, expires) VALUES (?1, ?2, ?3)",
            Accounts.Hash(issued.Token),
            Accounts.Hash(guestSecret),
            ExpiryIfUnused
        );
        store.Execute("DELETE FROM newcomers WHERE number <= (SELECT MAX(number) FROM newcomers) - ?1", MaxNewcomers);
        return issued;
    }

    AuthTokenData CreateToken() =>
        new()
        {
            Token = Convert.ToHexString(RandomNumberGenerator.GetBytes(32)),
            expiredAt = NeverExpires,
            ServerId = Realm.ServerId,
            AppId = Realm.AppId,
            Error = ServerError.OK,
        };

    void StoreToken(string token, int accountId, long expires) =>
        store.Execute(
            "INSERT INTO tokens (token, account, expires) VALUES (?1, ?2, ?3)",
            Accounts.Hash(token),
            accountId,
            expires
        );

    /// <summary>The player who owns a token, for web pages; null if it is unknown or has expired.</summary>
    public int? FindPlayer(string? token) =>
        store.QueryInt("SELECT account FROM tokens WHERE token = ?1 AND expires >= ?2", Accounts.Hash(token), Now);

    /// <summary>
    /// Returns the account that belongs to a token. The first use creates the account of a new guest, and binds the
    /// token to one device.
    /// </summary>
    public int Authenticate(string token, string? device)
    {
        var stored = FindToken(token);
        if (stored == null && FindNewcomer(token) is { } newcomer)
        {
            store.Execute("DELETE FROM newcomers WHERE token = ?1", Accounts.Hash(token));
            int newAccount = accounts.GetOrCreateGuestByHash(newcomer.Guest);
            StoreToken(token, newAccount, newcomer.Expires);
            stored = FindToken(token);
        }
        if (stored == null || device?.Length > MaxDeviceLength)
            throw new Refusal(ServerError.ERROR_TOKEN_VERIFICATION_FAILED);

        var (account, expires, firstDevice) = stored.Value;
        if (expires < Now)
            throw new Refusal(ServerError.ERROR_TOKEN_EXPIRED);
        if (firstDevice != null && firstDevice != (device ?? ""))
            throw new Refusal(ServerError.ERROR_TOKEN_INVALIDATED);

        store.Execute(
            "UPDATE tokens SET device = ?1, expires = ?2 WHERE token = ?3",
            device ?? "",
            ExpiryIfUnused,
            Accounts.Hash(token)
        );
        return account;
    }

    (byte[] Guest, long Expires)? FindNewcomer(string token)
    {
        var found = store.Query(
            "SELECT guest, expires FROM newcomers WHERE token = ?1",
            row => ((byte[])row[0], row.GetInt64(1)),
            Accounts.Hash(token)
        );
        return found.Count > 0 ? found[0] : null;
    }

    (int Account, long Expires, string? Device)? FindToken(string token)
    {
        var found = store.Query(
            "SELECT account, expires, device FROM tokens WHERE token = ?1",
            row => (row.GetInt32(0), row.GetInt64(1), row.IsDBNull(2) ? null : row.GetString(2)),
            Accounts.Hash(token)
        );
        return found.Count > 0 ? found[0] : null;
    }
}
