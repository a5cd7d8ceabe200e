namespace Korvo.LocalServer;

public sealed partial class Account
{
    public Schooling Schooling => Get<Schooling>();

    /// <summary>The heroes that the client gets. During the tutorial, those with a substitute are left out.</summary>
    public List<PlayerUnitDto> ShownHeroes =>
        Info.ReplacedTutorialUnits
            ? Heroes
            : Heroes.FindAll(hero =>
                !Server.Content.Rules.Tutorial.Heroes.Exists(substitute => substitute.StandsFor == hero.TemplateId)
            );
}

public sealed class Schooling
{
    /// <summary>Whether the player started with the tutorial. Only then does he get its lessons.</summary>
    public bool HasBegun;
}
