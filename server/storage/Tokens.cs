namespace Korvo.LocalServer;

using System.Security.Cryptography;

/// <summary>
/// Hands out the tokens with which players sign in. They are kept as hashes only, so that the server's file lets nobody
/// in.
/// </summary>
public sealed class Tokens(Store store, TimeProvider time)
{
    const int MostPerAccount = 16;
    const int LongestDevice = 200;

    static readonly TimeSpan Lifetime = TimeSpan.FromDays(30);

    public AuthTokenData Issue(int account)
    {
        string token = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        long now = time.GetUtcNow().ToUnixTimeSeconds();
        long expires = now + (long)Lifetime.TotalSeconds;
        store.Change("DELETE FROM tokens WHERE expires < ?1", now - (long)Lifetime.TotalSeconds);
        store.Change(
            "DELETE FROM tokens WHERE token IN (SELECT token FROM tokens WHERE account = ?1 ORDER BY expires DESC LIMIT -1 OFFSET ?2)",
            account,
            MostPerAccount - 1
        );
        store.Change(
            "INSERT INTO tokens (token, account, expires) VALUES (?1, ?2, ?3)",
            Accounts.Hash(token),
            account,
            expires
        );
        return new()
        {
            Token = token,
            expiredAt = expires,
            ServerId = Realm.ServerId,
            AppId = Realm.AppId,
            Error = ServerError.OK,
        };
    }

    /// <summary>Whose token this is, for pages; null if it is unknown or too old.</summary>
    public int? Owner(string token)
    {
        object account = store.Ask(
            "SELECT account FROM tokens WHERE token = ?1 AND expires >= ?2",
            Accounts.Hash(token),
            time.GetUtcNow().ToUnixTimeSeconds()
        );
        return (int?)(long?)account;
    }

    /// <summary>The account that a token opens. From its first use on, a token is good on that device only.</summary>
    public int Admit(string token, string device)
    {
        var found = store.AskAll(
            "SELECT account, expires, device FROM tokens WHERE token = ?1",
            row =>
                (Account: row.GetInt32(0), Expires: row.GetInt64(1), Device: row.IsDBNull(2) ? null : row.GetString(2)),
            Accounts.Hash(token)
        );
        if (found is not [var known] || device?.Length > LongestDevice)
            throw new Refusal(ServerError.ERROR_TOKEN_VERIFICATION_FAILED);
        if (known.Expires < time.GetUtcNow().ToUnixTimeSeconds())
            throw new Refusal(ServerError.ERROR_TOKEN_EXPIRED);
        if (known.Device == null)
            store.Change("UPDATE tokens SET device = ?1 WHERE token = ?2", device ?? "", Accounts.Hash(token));
        else if (known.Device != (device ?? ""))
            throw new Refusal(ServerError.ERROR_TOKEN_INVALIDATED);
        return known.Account;
    }
}
