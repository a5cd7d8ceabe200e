namespace Korvo.LocalServer;

using System.Security.Cryptography;
using System.Text;

/// <summary>
/// The accounts of the web platform: a name, a password, and the town that belongs to them. Whoever has signed in on
/// the page is known by the text that his client has made up for it; like the password it is kept as a hash only.
/// </summary>
static class Registry
{
    const int Rounds = 210_000;
    const int HashLength = 32;
    const int SaltLength = 16;
    const int MostSignIns = 16;
    const int MostBrowsers = 16;

    /// <summary>Makes an account of the web platform; null if the name is taken.</summary>
    /// <param name="password">Its hash.</param>
    public static WebUser? Register(this Turn turn, string name, byte[] salt, byte[] password)
    {
        var users = turn.GetRecords<WebUser>();
        if (users.IsTaken(IdOf(name)))
            return null;
        if (users.Count >= Accounts.MaxPlayers)
            users.Remove(Townless(turn) ?? throw new Refusal(Refusal.ServerFull));
        return users.Add(
            new()
            {
                Id = IdOf(name),
                Name = name,
                Since = turn.UnixNow,
                Salt = salt,
                Password = password,
            }
        );
    }

    /// <summary>Whoever has had no town for the longest time makes room, so that nobody can use up all accounts.</summary>
    static WebUser? Townless(Turn turn) =>
        turn.GetRecords<WebUser>().Where(nameof(WebUser.Player), 0).MinBy(user => user.Since);

    /// <summary>Finds an account by its name and the hash of its password; null if one of them is wrong.</summary>
    public static WebUser? Recognise(this Turn turn, string name, byte[] password) =>
        turn.GetRecords<WebUser>().Find(IdOf(name)) is { } user
        && CryptographicOperations.FixedTimeEquals(password, user.Password)
            ? user
            : null;

    /// <summary>What the password of an account was hashed with. An unknown name takes as long as a known one.</summary>
    public static byte[] SaltOf(this Turn turn, string name) =>
        turn.GetRecords<WebUser>().Find(IdOf(name))?.Salt ?? NewSalt();

    public static byte[] NewSalt() => RandomNumberGenerator.GetBytes(SaltLength);

    static string IdOf(string name) => name.ToLowerInvariant();

    /// <summary>Takes a good part of a second on purpose, so nobody may wait for it.</summary>
    public static byte[] Hash(string password, byte[] salt) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, Rounds, HashAlgorithmName.SHA512, HashLength);

    // ---- where a user has signed in ----

    public static bool HasSignedInWith(this Turn turn, string name, string? browser) =>
        browser != null && turn.GetRecords<WebUser>().Find(IdOf(name))?.Browsers.Contains(KeyOf(browser)) == true;

    public static void Remember(this WebUser user, string browser)
    {
        user.Browsers.Remove(KeyOf(browser));
        user.Browsers.Add(KeyOf(browser));
        if (user.Browsers.Count > MostBrowsers)
            user.Browsers.RemoveAt(0);
    }

    public static string NewBrowser() => RandomNumberGenerator.GetHexString(2 * HashLength);

    // ---- who a sign-in belongs to ----

    /// <summary>From now on this text signs the user in. The oldest ones are forgotten.</summary>
    public static void Confirm(this Turn turn, string? state, WebUser user)
    {
        var signIns = turn.GetRecords<SignIn>();
        var newestFirst = signIns.Where(nameof(SignIn.User), user.Id).OrderByDescending(signIn => signIn.Since);
        foreach (var old in newestFirst.Skip(MostSignIns - 1))
            signIns.Remove(old);
        signIns.Add(
            new()
            {
                Id = KeyOf(state),
                User = user.Id,
                Since = turn.UnixNow,
            }
        );
    }

    public static WebUser? UserOf(this Turn turn, string? state) =>
        turn.GetRecords<SignIn>().Find(KeyOf(state)) is { } signIn
            ? turn.GetRecords<WebUser>().Find(signIn.User)
            : null;

    public static string KeyOf(string? state) =>
        Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(state ?? "")));

    /// <summary>The town that a sign-in leads to; a new one for a user who has none.</summary>
    public static int TownOf(this Turn turn, string? state)
    {
        var user = turn.UserOf(state) ?? throw new Refusal(ServerError.ERROR_TOKEN_CLAIM_FAILED);
        if (user.Player == 0)
            user.Player = turn.Server.Accounts.GetOrCreateGuest(
                Convert.ToHexString(RandomNumberGenerator.GetBytes(HashLength))
            );
        return user.Player;
    }

    public static WebUser? UserWhoOwns(this Turn turn, int player) =>
        turn.GetRecords<WebUser>().Where(nameof(WebUser.Player), player).FirstOrDefault();
}

/// <summary>An account of the web platform; its id is the name in small letters.</summary>
public sealed class WebUser : SharedRecord
{
    public required string Name;
    public int Since;
    public required byte[] Salt;
    public required byte[] Password;

    /// <summary>The browsers in which he has signed in, by the hashes of their secrets; the latest stands at the end.</summary>
    public List<string> Browsers = [];

    /// <summary>The number of the town; 0 for none yet.</summary>
    [Indexed]
    public int Player;
}

/// <summary>A sign-in that went well; its id is the hash of the text by which the client is known.</summary>
public sealed class SignIn : SharedRecord
{
    [Indexed]
    public required string User;
    public int Since;
}
