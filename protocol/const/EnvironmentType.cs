namespace Korvo.Const;

/// <summary>The kind of realm that the client is connected to.</summary>
public enum EnvironmentType
{
    none = 0,
    dev = 1,
    qa = 2,
    prod = 3,
}
