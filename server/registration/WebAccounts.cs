namespace Korvo.LocalServer;

using System.Security.Cryptography;
using System.Text;

/// <summary>
/// The accounts of the web platform: each has a name, a password and a town. A sign-in on the web page is identified by
/// a secret of the game's client. Only hashes of secrets and passwords are stored.
/// </summary>
static class WebAccounts
{
    const int HashIterations = 210_000;
    const int HashLength = 32;
    const int SecretLength = 32;
    const int SaltLength = 16;
    const int MaxSignInsPerUser = 16;
    const int MaxBrowsersPerUser = 16;

    /// <summary>Returns null if the name is taken. If there are too many accounts, deletes an unused one.</summary>
    public static WebUser? CreateUser(this Turn turn, string name, byte[] salt, byte[] passwordHash)
    {
        var users = turn.GetRecords<WebUser>();
        if (users.IsTaken(GetUserId(name)))
            return null;
        if (users.Count >= Accounts.MaxPlayers)
        {
            var unused = FindOldestUnusedUser(turn) ?? throw new Refusal(Refusal.ServerFull);
            // Otherwise, its sign-ins would open the town of the next account with this name.
            var signIns = turn.GetRecords<SignIn>();
            signIns.Where(nameof(SignIn.User), unused.Id).ForEach(signIns.Remove);
            users.Remove(unused);
        }

        return users.Add(
            new()
            {
                Id = GetUserId(name),
                Name = name,
                Since = turn.UnixNow,
                Salt = salt,
                Password = passwordHash,
            }
        );
    }

    /// <summary>The account to delete when there are too many, so that nobody can block new registrations.</summary>
    static WebUser? FindOldestUnusedUser(Turn turn) =>
        turn.GetRecords<WebUser>().Where(nameof(WebUser.Player), 0).MinBy(user => user.Since);

    /// <summary>Returns null if the name or the password is wrong.</summary>
    public static WebUser? FindUserByPassword(this Turn turn, string name, byte[] passwordHash) =>
        turn.GetRecords<WebUser>().Find(GetUserId(name)) is { } user
        && CryptographicOperations.FixedTimeEquals(passwordHash, user.Password)
            ? user
            : null;

    /// <summary>An unknown name also gets a salt, so that its sign-in takes as long as that of a known one.</summary>
    public static byte[] GetSalt(this Turn turn, string name) =>
        turn.GetRecords<WebUser>().Find(GetUserId(name))?.Salt ?? CreateSalt();

    public static byte[] CreateSalt() => RandomNumberGenerator.GetBytes(SaltLength);

    static string GetUserId(string name) => name.ToLowerInvariant();

    /// <summary>Slow on purpose, against guessing: takes a good part of a second. Never call it in a turn.</summary>
    public static byte[] HashPassword(string password, byte[] salt) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, HashIterations, HashAlgorithmName.SHA512, HashLength);

    // ---- secrets ----

    /// <summary>Creates a secret for a browser or a device.</summary>
    public static string CreateSecret() => Convert.ToHexString(RandomNumberGenerator.GetBytes(SecretLength));

    /// <summary>All clients without a secret have the same hash.</summary>
    public static string HashSecret(string? secret) =>
        Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(secret ?? "")));

    // ---- known browsers ----

    public static bool HasUsedBrowser(this Turn turn, string name, string? browser) =>
        browser != null
        && turn.GetRecords<WebUser>().Find(GetUserId(name))?.Browsers.Contains(HashSecret(browser)) == true;

    /// <summary>
    /// Makes a browser the latest one, even if it is known. Removes the oldest if there are too many.
    /// </summary>
    public static void AddBrowser(this WebUser user, string browser)
    {
        string hash = HashSecret(browser);
        user.Browsers.Remove(hash);
        user.Browsers.Add(hash);
        if (user.Browsers.Count > MaxBrowsersPerUser)
            user.Browsers.RemoveAt(0);
    }

    // ---- sign-ins ----

    /// <summary>
    /// Stores a sign-in under the client's secret, which must be new, and deletes the user's oldest sign-ins.
    /// </summary>
    public static void RecordSignIn(this Turn turn, string clientSecret, WebUser user)
    {
        var signIns = turn.GetRecords<SignIn>();
        var newestFirst = signIns.Where(nameof(SignIn.User), user.Id).OrderByDescending(signIn => signIn.Since);
        foreach (var old in newestFirst.Skip(MaxSignInsPerUser - 1))
            signIns.Remove(old);
        signIns.Add(
            new()
            {
                Id = HashSecret(clientSecret),
                User = user.Id,
                Since = turn.UnixNow,
            }
        );
    }

    public static WebUser? FindUserBySignIn(this Turn turn, string? clientSecret)
    {
        if (string.IsNullOrEmpty(clientSecret))
            return null;
        var signIn = turn.GetRecords<SignIn>().Find(HashSecret(clientSecret));
        return signIn == null ? null : turn.GetRecords<WebUser>().Find(signIn.User);
    }

    /// <summary>The player who belongs to a sign-in. A user without a town gets a new one.</summary>
    public static int GetOrCreatePlayer(this Turn turn, string? clientSecret)
    {
        var user = turn.FindUserBySignIn(clientSecret) ?? throw new Refusal(ServerError.ERROR_TOKEN_CLAIM_FAILED);
        if (user.Player == 0)
        {
            // A town also needs the secret of a device. Nobody knows this one, so only the web account opens the town.
            user.Player = turn.Server.Accounts.GetOrCreateGuest(CreateSecret());
        }
        return user.Player;
    }

    public static WebUser? FindUserByPlayer(this Turn turn, int playerId) =>
        turn.GetRecords<WebUser>().Where(nameof(WebUser.Player), playerId).FirstOrDefault();
}

/// <summary>An account of the web platform. Its id is the name in lower case.</summary>
public sealed class WebUser : SharedRecord
{
    public required string Name;
    public int Since;
    public required byte[] Salt;

    /// <summary>The hash of the password.</summary>
    public required byte[] Password;

    /// <summary>The hashes of the secrets of the browsers in which the user has signed in, latest last.</summary>
    public List<string> Browsers = [];

    /// <summary>The id of the player; 0 if the user has no town yet.</summary>
    [Indexed]
    public int Player;
}

/// <summary>A successful sign-in. Its id is the hash of the client's secret.</summary>
public sealed class SignIn : SharedRecord
{
    [Indexed]
    public required string User;
    public int Since;
}
