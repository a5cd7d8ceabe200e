namespace Korvo.LocalServer;

using System.Security.Cryptography;

/// <summary>
/// Hands out the tokens with which players sign in. They are kept as hashes only, so that the server's file lets nobody
/// in.
/// </summary>
sealed class Tokens(Store store, Accounts accounts, TimeProvider time)
{
    const int MaxPerAccount = 16;
    const int MaxNewcomers = 4096;
    const int MaxDeviceLength = 200;

    /// <summary>So long a token is good without being used.</summary>
    static readonly TimeSpan Lifetime = TimeSpan.FromDays(30);

    /// <summary>
    /// What clients are told: they use theirs as long as they can, and only the server knows who has come meanwhile.
    /// </summary>
    static readonly long NeverExpires = DateTimeOffset.MaxValue.ToUnixTimeSeconds();

    long Now => time.GetUtcNow().ToUnixTimeSeconds();
    long ExpiryIfUnused => Now + (long)Lifetime.TotalSeconds;

    /// <summary>Who has used his last, among those who have been in the game.</summary>
    public int? LastPlayer =>
        (int?)
            (long?)
                store.QueryScalar(
                    """
                    SELECT account FROM tokens WHERE EXISTS (SELECT 1 FROM documents WHERE account = tokens.account)
                    ORDER BY expires DESC LIMIT 1
                    """
                );

    public AuthTokenData Issue(int account)
    {
        var issued = CreateToken();
        store.Execute("DELETE FROM tokens WHERE expires < ?1", Now - (long)Lifetime.TotalSeconds);
        store.Execute(
            "DELETE FROM tokens WHERE token IN (SELECT token FROM tokens WHERE account = ?1 ORDER BY expires DESC LIMIT -1 OFFSET ?2)",
            account,
            MaxPerAccount - 1
        );
        StoreToken(issued.Token, account, ExpiryIfUnused);
        return issued;
    }

    /// <summary>
    /// A guest without an account gets one when he comes in with his token. Until then there is only one line of him,
    /// and of no more than the last few thousand: nobody can fill the realm with guests whom he makes up.
    /// </summary>
    /// <param name="guest">The secret that the device has kept.</param>
    public AuthTokenData IssueToGuest(string guest)
    {
        if (accounts.FindGuest(guest) is { } known)
            return Issue(known);
        var issued = CreateToken();
        store.Execute(
            "INSERT INTO newcomers (token, guest, expires) VALUES (?1, ?2, ?3)",
            Accounts.Hash(issued.Token),
            Accounts.Hash(guest),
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

    void StoreToken(string token, int account, long expires) =>
        store.Execute(
            "INSERT INTO tokens (token, account, expires) VALUES (?1, ?2, ?3)",
            Accounts.Hash(token),
            account,
            expires
        );

    /// <summary>Whose token this is, for pages; null if it is unknown or too old.</summary>
    public int? FindOwner(string? token)
    {
        object? account = store.QueryScalar(
            "SELECT account FROM tokens WHERE token = ?1 AND expires >= ?2",
            Accounts.Hash(token),
            Now
        );
        return (int?)(long?)account;
    }

    /// <summary>The account that a token opens. From its first use on, a token is good on that device only.</summary>
    public int Authenticate(string token, string? device)
    {
        var found = Find(token);
        if (found.Count == 0 && FindNewcomer(token) is [var newcomer])
        {
            store.Execute("DELETE FROM newcomers WHERE token = ?1", Accounts.Hash(token));
            StoreToken(token, accounts.GetOrCreateGuest(newcomer.Guest), newcomer.Expires);
            found = Find(token);
        }
        if (found is not [var known] || device?.Length > MaxDeviceLength)
            throw new Refusal(ServerError.ERROR_TOKEN_VERIFICATION_FAILED);
        if (known.Expires < Now)
            throw new Refusal(ServerError.ERROR_TOKEN_EXPIRED);
        if (known.Device != null && known.Device != (device ?? ""))
            throw new Refusal(ServerError.ERROR_TOKEN_INVALIDATED);
        store.Execute(
            "UPDATE tokens SET device = ?1, expires = ?2 WHERE token = ?3",
            device ?? "",
            ExpiryIfUnused,
            Accounts.Hash(token)
        );
        return known.Account;
    }

    List<(byte[] Guest, long Expires)> FindNewcomer(string token) =>
        store.Query(
            "SELECT guest, expires FROM newcomers WHERE token = ?1",
            row => ((byte[])row[0], row.GetInt64(1)),
            Accounts.Hash(token)
        );

    List<(int Account, long Expires, string? Device)> Find(string token) =>
        store.Query(
            "SELECT account, expires, device FROM tokens WHERE token = ?1",
            row => (row.GetInt32(0), row.GetInt64(1), row.IsDBNull(2) ? null : row.GetString(2)),
            Accounts.Hash(token)
        );
}
