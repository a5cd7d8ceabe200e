namespace Korvo.LocalServer;

using System.Security.Cryptography;
using System.Text;

/// <summary>
/// Knows the guests, and hands out the tokens with which they sign in. Both are kept as hashes only,
/// so that the server's file lets nobody in.
/// </summary>
public sealed class Tokens(Store store, TimeProvider time)
{
    static readonly TimeSpan Lifetime = TimeSpan.FromDays(30);

    /// <summary>Finds or creates the account of a guest, who is known by the secret that the device has kept.</summary>
    public AuthTokenData Issue(string guest)
    {
        if (string.IsNullOrEmpty(guest))
            throw new Refusal(ServerError.ERROR_TOKEN_CLAIM_FAILED);
        store.Change("INSERT OR IGNORE INTO accounts (guest) VALUES (?1)", Hash(guest));
        object account = store.Ask("SELECT id FROM accounts WHERE guest = ?1", Hash(guest));

        string token = Convert.ToHexString(RandomNumberGenerator.GetBytes(32));
        long now = time.GetUtcNow().ToUnixTimeSeconds(), expires = now + (long)Lifetime.TotalSeconds;
        store.Change("DELETE FROM tokens WHERE expires < ?1", now - (long)Lifetime.TotalSeconds);
        store.Change("INSERT INTO tokens (token, account, expires) VALUES (?1, ?2, ?3)", Hash(token), account, expires);
        return new() { Token = token, expiredAt = expires, ServerId = Realm.ServerId, AppId = Realm.AppId, Error = ServerError.OK };
    }

    /// <summary>The account that a token opens. From its first use on, a token is good on that device only.</summary>
    public int Admit(string token, string device)
    {
        var found = store.AskAll("SELECT account, expires, device FROM tokens WHERE token = ?1",
            row => (Account: row.GetInt32(0), Expires: row.GetInt64(1), Device: row.IsDBNull(2) ? null : row.GetString(2)), Hash(token ?? ""));
        if (found is not [var known])
            throw new Refusal(ServerError.ERROR_TOKEN_VERIFICATION_FAILED);
        if (known.Expires < time.GetUtcNow().ToUnixTimeSeconds())
            throw new Refusal(ServerError.ERROR_TOKEN_EXPIRED);
        if (known.Device == null)
            store.Change("UPDATE tokens SET device = ?1 WHERE token = ?2", device ?? "", Hash(token));
        else if (known.Device != (device ?? ""))
            throw new Refusal(ServerError.ERROR_TOKEN_INVALIDATED);
        return known.Account;
    }

    static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));
}
