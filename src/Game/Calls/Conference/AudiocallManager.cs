namespace Game;

/// <summary>Who is muted in the conference of a board, also after a restart of the program. 1 means heard.</summary>
static class AudiocallManager
{
    const string ownKey = "MyPlayer_Player_Mute_Status";
    const string boardKey = "Mute_Status_Board";

    static readonly string[] seatKeys =
        ["Player_One_Mute_Status", "Player_Two_Mute_Status", "Player_Three_Mute_Status", "Player_Four_Mute_Status"];

    public static bool isMuted(int seat, int ownSeat) => Device.Preferences.GetInt(keyOf(seat, ownSeat), 1) == 0;

    public static void store(int seat, int ownSeat, bool isMuted) => Device.Preferences.SetInt(keyOf(seat, ownSeat), isMuted ? 0 : 1);

    /// <summary>At another board than the last everybody is heard at first.</summary>
    public static void keepForBoard(string boardId)
    {
        if (boardId != "" && Device.Preferences.GetText(boardKey) == boardId)
            return;
        Device.Preferences.SetText(boardKey, boardId);
        foreach (string key in seatKeys.Append(ownKey).Where(Device.Preferences.Has))
            Device.Preferences.SetInt(key, 1);
    }

    static string keyOf(int seat, int ownSeat) => seat == ownSeat ? ownKey : seatKeys[seat];
}
