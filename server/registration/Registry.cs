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

    /// <summary>Makes an account of the web platform; null if the name is taken.</summary>
    public static WebUser Register(this Turn turn, string name, string password)
    {
        var users = turn.All<WebUser>();
        if (users.Find(IdOf(name)) != null)
            return null;
        turn.Require(users.Count < Accounts.Most, Refusal.ServerFull);
        byte[] salt = RandomNumberGenerator.GetBytes(SaltLength);
        return users.Add(
            new()
            {
                Id = IdOf(name),
                Name = name,
                Salt = salt,
                Password = Hash(password, salt),
            }
        );
    }

    /// <summary>
    /// Finds an account by name and password; null if one of them is wrong. An unknown name takes as long as a known
    /// one.
    /// </summary>
    public static WebUser Recognise(this Turn turn, string name, string password)
    {
        var user = turn.All<WebUser>().Find(IdOf(name));
        byte[] given = Hash(password, user?.Salt ?? new byte[SaltLength]);
        return user != null && CryptographicOperations.FixedTimeEquals(given, user.Password) ? user : null;
    }

    static string IdOf(string name) => name.ToLowerInvariant();

    static byte[] Hash(string password, byte[] salt) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, Rounds, HashAlgorithmName.SHA512, HashLength);

    // ---- who a sign-in belongs to ----

    /// <summary>From now on this text signs the user in. The oldest ones are forgotten.</summary>
    public static void Confirm(this Turn turn, string state, WebUser user)
    {
        var signIns = turn.All<SignIn>();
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

    public static WebUser UserOf(this Turn turn, string state) =>
        turn.All<SignIn>().Find(KeyOf(state)) is { } signIn ? turn.All<WebUser>().Find(signIn.User) : null;

    public static string KeyOf(string state) =>
        Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(state ?? "")));

    /// <summary>The town that a sign-in leads to; a new one for a user who has none.</summary>
    public static int TownOf(this Turn turn, string state)
    {
        var user = turn.UserOf(state) ?? throw new Refusal(ServerError.ERROR_TOKEN_CLAIM_FAILED);
        if (user.Player == 0)
            user.Player = turn.Server.Accounts.Guest(Convert.ToHexString(RandomNumberGenerator.GetBytes(HashLength)));
        return user.Player;
    }

    public static WebUser UserWhoOwns(this Turn turn, int player) =>
        turn.All<WebUser>().Where(nameof(WebUser.Player), player).FirstOrDefault();
}

/// <summary>An account of the web platform; its id is the name in small letters.</summary>
public sealed class WebUser : SharedRecord
{
    public string Name;
    public byte[] Salt;
    public byte[] Password;

    /// <summary>The number of the town; 0 for none yet.</summary>
    [Indexed]
    public int Player;
}

/// <summary>A sign-in that went well; its id is the hash of the text by which the client is known.</summary>
public sealed class SignIn : SharedRecord
{
    [Indexed]
    public string User;
    public int Since;
}
