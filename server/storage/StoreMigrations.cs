namespace Korvo.LocalServer;

/// <summary>
/// The steps that bring an old database file to the current version, which is the number of steps. A new document or
/// field needs no step, because missing data has its default value. To change a stored name, or the meaning of a
/// document or field, add a step at the end. Never change an existing step.
/// </summary>
static class StoreMigrations
{
    const string InitialSchema = """
        CREATE TABLE IF NOT EXISTS accounts (id INTEGER PRIMARY KEY AUTOINCREMENT, guest BLOB NOT NULL UNIQUE);
        CREATE TABLE IF NOT EXISTS tokens (token BLOB PRIMARY KEY, account INTEGER NOT NULL, expires INTEGER NOT NULL, device TEXT) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS documents (account INTEGER, name TEXT, body TEXT NOT NULL, PRIMARY KEY (account, name)) WITHOUT ROWID;
        """;

    static readonly string[] Migrations =
    [
        """
            CREATE TABLE records (kind TEXT, id TEXT, body TEXT NOT NULL, PRIMARY KEY (kind, id));
            CREATE TABLE timers (account INTEGER, name TEXT, subject TEXT, due INTEGER NOT NULL, PRIMARY KEY (account, name, subject));
            CREATE INDEX timers_by_time ON timers (due);
            CREATE INDEX tokens_by_account ON tokens (account, expires);
            """,
        // Adds row numbers. Without them, the database would read a whole inventory just to compare keys.
        """
            ALTER TABLE documents RENAME TO old_documents;
            CREATE TABLE documents (account INTEGER, name TEXT, body TEXT NOT NULL, PRIMARY KEY (account, name));
            INSERT INTO documents SELECT * FROM old_documents;
            DROP TABLE old_documents;
            """,
        """
            CREATE TABLE clock (days_ahead INTEGER NOT NULL, latest INTEGER NOT NULL);
            INSERT INTO clock VALUES (0, 0);
            """,
        // Changes nothing, but keeps older programs from opening the file: they would read only part of an inventory.
        "SELECT 1",
        "CREATE TABLE newcomers (number INTEGER PRIMARY KEY, token BLOB NOT NULL UNIQUE, guest BLOB NOT NULL, expires INTEGER NOT NULL);",
        // In the keys of player names, both Turkish variants of the letter i are now a normal "i".
        """
            UPDATE OR IGNORE records
            SET id = replace(replace(id, 'ı', 'i'), 'İ', 'i'),
                body = json_set(CAST(body AS TEXT), '$.Id', replace(replace(id, 'ı', 'i'), 'İ', 'i'))
            WHERE kind = 'PlayerName' AND json_valid(CAST(body AS TEXT));
            """,
    ];

    /// <summary>Runs all missing steps, or none if one of them fails.</summary>
    /// <exception cref="IOException">The file is too new. The message can be shown to the user.</exception>
    public static void Upgrade(Store store)
    {
        int version = Convert.ToInt32(store.QueryScalar("PRAGMA user_version"));
        if (version > Migrations.Length)
            throw new IOException("The stored games come from a newer version of Korvo. Please update it.");
        if (version == Migrations.Length)
            return;

        if (version == 0)
            store.Execute(InitialSchema);
        foreach (string step in Migrations[version..])
            store.Execute(step);
        store.Execute($"PRAGMA user_version = {Migrations.Length}");
        store.Commit();
    }
}
