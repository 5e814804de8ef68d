using Storage;

namespace Game;

/// <summary>The rooms and latest messages of the signed-in player, on the disk. Lists, counts and badges are all read from here.</summary>
public sealed partial class Database : Component
{
    const string DBName = "chat.db";

    /// <summary>The version for which the tables have been filled with the server's rooms.</summary>
    const string versionPreference = "databseversion";

    /// <summary>The player and the version for which the tables were made.</summary>
    const string ownerPreference = "chatowner";
    const string madeForPreference = "chatversion";

    const double secondsBetweenSaves = 5;

    public static Database instance { get; private set; } = null!;

    Task<Storage.Database>? opening;
    Storage.Database file = null!;
    string owner = "";

    /// <summary>The file was broken, and the server may still have what is missing.</summary>
    bool lacksRows;

    /// <summary>The tables are new, and the server has yet to name the player's rooms.</summary>
    public bool userRefreshingDataBase => !Device.Preferences.Has(versionPreference);

    internal static void create() => instance = GameLoop.AddForRun(new Database());

    /// <summary>The first call opens the file, beside the frame loop.</summary>
    public async Task openConnection()
    {
        string path = Device.Files.PathOf(DBName);
        void note(DiskTrouble trouble) => lacksRows |= trouble is DiskTrouble.MendedInPart or DiskTrouble.Unreadable;
        opening ??= GameLoop.Current.Background(() => Task.FromResult(Storage.Database.Open(path, Log.Line, note)));
        file = await opening;
        if (lacksRows)
            Device.Preferences.Delete(madeForPreference);
        lacksRows = false;
        addLaterColumns();
    }

    /// <summary>Begins anew for another player or another version. What the server has yet to hear of the same player is carried over.</summary>
    public void checkDatabaseForVersionChange(string userId, string version)
    {
        var stored = Device.Preferences;
        owner = userId;
        bool isOwn = stored.GetText(ownerPreference) == userId && holdsOnly(userId);
        if (isOwn && stored.Has(madeForPreference) && formOf(stored.GetText(madeForPreference)) == formOf(version))
        {
            // Where there is no room, the power may have failed before the server's list was safe.
            bool wasElsewhere = stored.GetText(madeForPreference) != version;
            if (wasElsewhere)
                expectLaterLetters();
            if (wasElsewhere || readThreadsFromLocalDataBase().TrueForAll(room => room.isFixed))
                stored.Delete(versionPreference);
            stored.SetText(madeForPreference, version);
            return;
        }

        if (stored.GetText(ownerPreference) != userId)
            deleteBrokenStores();
        beginAnew(keepsUntold: isOwn);
        stored.SetText(ownerPreference, userId);
        stored.SetText(madeForPreference, version);
        stored.Delete(versionPreference);
    }

    public void finishRefresh() => Device.Preferences.SetText(versionPreference, Device.Preferences.GetText(madeForPreference));

    public void inOneWrite(Action writes) => file.Transaction(writes);

    /// <summary>For what must not be said before the write is safe.</summary>
    public void afterWrite(Action step) => file.AfterCommit(step);

    protected override void Created()
    {
        Signals.identityForgotten.Listen(this, () => owner = "");
        Signals.accountDeleted.Listen(this, () => Run(erase));
        Run(() => this.every(secondsBetweenSaves, () => file?.Save()));
    }

    /// <summary>What the disk has refused to the end is confirmed to the server and lost here, so the next start fetches all rooms anew.</summary>
    protected override void Destroyed()
    {
        if (opening is not { IsCompletedSuccessfully: true })
            return;
        opening.Result.Dispose();
        if (lacksRows || !opening.Result.IsSaved)
            Device.Preferences.Delete(madeForPreference);
    }

    /// <summary>Behind an "@" our server counts how often the player has come from another machine than the last time.</summary>
    static string formOf(string version) => version.Split('@')[0];

    /// <summary>A store of an earlier version of the game does not have them.</summary>
    void addLaterColumns()
    {
        foreach (string column in new[] { "lacksHistory", "deletedAt" })
        {
            if (file.Number("SELECT 1 FROM sqlite_schema WHERE name = 'rooms' AND instr(sql, ?1) = 0", column) == 1)
                file.Execute($"ALTER TABLE rooms ADD COLUMN {column} INTEGER DEFAULT 0");
        }
    }

    /// <summary>The preferences can name a player whose tables a full disk refused: then the last player's are still there.</summary>
    bool holdsOnly(string userId)
    {
        const string OfOthers =
            "SELECT 1 FROM rooms WHERE userServerSpecificId NOT IN ('', ?1) UNION ALL SELECT 1 FROM messages WHERE userId != ?1";
        return file.Number("SELECT 1 FROM sqlite_schema WHERE name = 'rooms'") == 1 && file.Number(OfOthers, userId) == 0;
    }

    /// <summary>A store that was found broken lies beside the new one, and can still be read in part.</summary>
    static void deleteBrokenStores()
    {
        foreach (string store in Directory.GetFiles(Device.Files.Root, $"{DBName}.broken-*"))
            Device.Files.Delete(Path.GetFileName(store));
    }

    async Task erase()
    {
        await openConnection();
        beginAnew(keepsUntold: false);
        Device.Preferences.Delete(ownerPreference);
        deleteBrokenStores();
    }

    void beginAnew(bool keepsUntold)
    {
        inOneWrite(() => rebuild(keepsUntold ? readWaitingMessages() : [], keepsUntold ? readUntoldDeletions() : []));
        file.WipeDeleted();
    }

    void rebuild(List<Chatmessage> unsent, List<ChatThreadRowModel> deleted)
    {
        List<ChatThreadRowModel> theirRooms =
            [.. unsent.Select(message => message.threadId).Distinct().Select(getRoom).OfType<ChatThreadRowModel>().Union(deleted)];
        file.Execute("DROP TABLE IF EXISTS rooms");
        file.Execute("DROP TABLE IF EXISTS messages");
        lastWhenAsked.Clear();
        createRoomsTable();
        createMessagesTable();
        foreach (var room in theirRooms)
            insertDataIntoLocalDataBaseRooms(new(room.serverRoomId, room.room, room.slug, 0, room.updatedAt, "", room.image));
        deleted.ForEach(keepUntoldDeletion);
        unsent.ForEach(insertDataIntoLocalDataBaseMessages);
    }
}
