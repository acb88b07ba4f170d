/*
 * Plays the friends screen and what hangs on it: requests by code, allies in battles, invitation
 * letters, profiles and lost requests. Open leads from the hub to the screen and returns when its
 * rows are loaded; GoHome and GoToBattle lead away from it. FindRow, ReadNames and
 * GetVisibleButtons read the rows by the friend's name. Answers arrive some time after a tap, so
 * the tests wait for an effect before they check it. A fault is added just before the request that
 * it should hit and cleared before the next try.
 */
using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Play.Tests.Battles;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The friends screen, played with real taps and the real backend.</summary>
public sealed class FriendsScreenTests : IDisposable
{
    /// <summary>Restartable, because the invitation letters are saved in the user folder.</summary>
    private readonly HubStage stage = new(canRestart: true);

    /// <summary>
    /// Looked up at each use, because the screen is left and opened again within a test. It may
    /// only be used while the screen exists.
    /// </summary>
    private static UIFriends Screen => Finder.OfType<UIFriends>()!;

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Friends_can_be_accepted_viewed_and_removed()
    {
        Open();
        Run.SaveScreenshot("friends");
        // Barnaby has only asked so far. He is listed, but only Hazel counts as a friend, hence 1
        // of 15.
        Assert.Equal(("Barnaby Quill, Hazel Inkwell", "1/15"), (ReadNames(Screen._UIFriendsMenu), Screen._FriendsListSize.pText));
        // The order is add, reject, remove: an open request offers the first two, a friend only
        // the last.
        Assert.Equal((true, true, false), GetVisibleButtons("Barnaby Quill"));
        Assert.Equal((false, false, true), GetVisibleButtons("Hazel Inkwell"));

        // This player doesn't own the boots that the other player's creature wears.
        Run.Hand.Tap(FindRow("Barnaby Quill")._PlayerWumble);
        UICharacterDetails card = stage.WaitFor<UICharacterDetails>();
        // The creature belongs to someone else, so its card must not offer training.
        Assert.False(card._BtnTrain!.Owner.IsActive);
        // The figure and its sprites are loaded after the card opens, so both may still be null on
        // the first looks.
        Run.WaitUntil(() => card._IconWidget!.pFigure != null && card._IconWidget.pFigure.GetAllBelow<RigPart>().Any(static part =>
            part.Sprite != null && part.Sprite.Texture.Name.Contains("PuddleBoots", StringComparison.Ordinal)));
        Run.Hand.Tap(card._BtnClose!);
        Run.Hand.Wait(0.5f);
        Run.Hand.Tap(FindRow("Hazel Inkwell")._PlayerName);
        UIPlayerProfile profile = stage.WaitFor<UIPlayerProfile>();
        // The profile opens before its data is there, so the name is awaited rather than checked
        // at once.
        Run.WaitUntil(() => profile._PlayerName.pText == "Hazel Inkwell");
        Run.SaveScreenshot("profile of a friend");
        Assert.False(profile._BtnAddFriend.pVisible);
        Run.Hand.Tap(profile._BackButton!);

        Run.Hand.Tap(FindRow("Barnaby Quill")._BtnAdd!);
        Run.WaitUntil(() => GetVisibleButtons("Barnaby Quill") == (false, false, true));
        // Accepting Barnaby raises the count from 1 to 2, though the number of rows stays the
        // same.
        Assert.Equal("2/15", Screen._FriendsListSize.pText);
        Run.Hand.Tap(FindRow("Hazel Inkwell")._BtnRemove!);
        Run.SaveScreenshot("friends goodbye");
        Run.Tap("Yes");
        Run.WaitUntil(() => ReadNames(Screen._UIFriendsMenu) == "Barnaby Quill");
        Run.Hand.Tap(FindRow("Barnaby Quill")._BtnRemove!);
        Run.Tap("Yes");
        Run.WaitUntil(() => ReadNames(Screen._UIFriendsMenu).Length == 0);
        Run.SaveScreenshot("friends none");
        Assert.Equal((true, "0/15"), (Screen._NoFriends!.pVisible, Screen._FriendsListSize.pText));
        Assert.Equal("", string.Join("\n", Run.Errors));
    }

    /// <summary>Account names may have up to 30 characters, without blanks but with any signs.</summary>
    [Fact]
    public void The_longest_name_stays_in_its_place_and_has_no_tags()
    {
        // The tag would enlarge the text if it took effect, and the wide letters after it need the
        // most room.
        const string name = "<size=99>WWWWWWWWWWWWWWWWWWWWW";
        // The name stands in the SQL without quotes, so it relies on Execute to pass it as a
        // value. The change comes before Open, which loads the list.
        Run.Backend.State.Execute($"UPDATE child SET name = {name} WHERE name = 'Hazel Inkwell'");
        Open();
        Run.Hand.Tap(FindRow(name)._BtnRemove!);
        Run.SaveScreenshot("friends long name");
        // The name is on screen twice: in the row and in the question whether to remove this
        // friend.
        AssertNamesFit(2);
        Run.Tap("No");
        Run.Hand.Tap(FindRow(name)._PlayerName);
        UIPlayerProfile profile = stage.WaitFor<UIPlayerProfile>();
        Run.WaitUntil(() => profile._PlayerName.pText == name);
        Run.SaveScreenshot("profile long name");
        AssertNamesFit(2);
        Run.Hand.Tap(profile._BackButton!);
        GoToBattle();
        Run.SaveScreenshot("ally long name");
        AssertNamesFit(1);

        static void AssertNamesFit(int count)
        {
            TextElement[] texts = [.. Finder.AllOfType<TextElement>().Where(static text => text.Text.Contains(name, StringComparison.Ordinal))];
            // Checked first, because Assert.All would pass on an empty array.
            Assert.Equal(count, texts.Length);
            Assert.All(texts, static text => Assert.False(text.HasTags, text.Text));
            // The caret behind the last character marks the end of the text. It has to lie within
            // the element, with one unit of tolerance on the right.
            Assert.All(texts, static text => Assert.InRange(text.GetCaret(text.Text.Length).X, text.Element.LocalRect.X, text.Element.LocalRect.Right + 1f));
        }
    }

    [Fact]
    public void A_friend_added_by_code_helps_in_a_battle_and_then_rests()
    {
        Open();
        Run.Tap("BtnAddFriends");
        // The player's own code comes from the server after the page opens, and it is needed
        // below.
        Run.WaitUntil(static () => Screen._PlayerBuddyCode.pText.Length > 0);
        Run.SaveScreenshot("friends new");
        string ownCode = Screen._PlayerBuddyCode.pText;
        Type("mos");
        // Three letters are too few to be sent, while the four of "moss" are enough further down.
        Assert.Equal(WidgetState.DISABLED, Screen._BtnSubmitBuddyCode.pState);
        SendRequest("nobody", Screen._InvalidFriendCodeTxt);
        // The code is sent in lower case to show that the game knows it as the player's own
        // regardless of case.
        SendRequest(ownCode.ToLowerInvariant(), Screen._CannotAddSelfTxt);
        SendRequest("inkwell", Screen._AlreadyAddedFriendCodeTxt);
        SendRequest("wordsworthy", GameData.pInstance!._FriendFriendsListFullTxt);
        // None of the four refused codes may have left a pending request.
        Assert.True(Screen._NoRequests!.pVisible);
        // The blanks around the code must not matter.
        SendRequest(" moss ", Screen._FriendCodeAddedTxt);
        Assert.Equal(("Juniper Moss", "Barnaby Quill, Hazel Inkwell"), (ReadNames(Screen._UIPendingRequestsMenu), ReadNames(Screen._UIFriendsMenu)));
        Run.SaveScreenshot("friends asked");

        // The invited player accepts a minute later.
        Run.SkipTime(TimeSpan.FromMinutes(2));
        // The list is requested when the screen opens, so leaving and coming back brings the new
        // friend in.
        GoHome();
        Open();
        // Hazel and Juniper make 2 of 15; Barnaby's request is still open and doesn't count.
        Assert.Equal(("Barnaby Quill, Hazel Inkwell, Juniper Moss", "2/15"), (ReadNames(Screen._UIFriendsMenu), Screen._FriendsListSize.pText));

        GoToBattle();
        UiPreBattleAllyDetails juniper = FindAlly("Juniper Moss");
        // The ally's creature must be loaded before the ally is chosen.
        Run.WaitUntil(() => juniper.pCharacter is not null);
        Run.Hand.Tap(juniper._Toggle);
        Run.Tap("Battle");
        Run.WaitUntil(static () => BattleManager.pInstance != null && BattleManager.pInstance.pBattle.Guard.IsFighting);
        // The default is an empty text, so a length above zero means that a fighter's item really
        // carries this attribute.
        Assert.Contains(BattleManager.pInstance!._UserCharacters, static fighter =>
            fighter.pCharacterData.pCharacterItemData is { } entry
                && DataManager.GetPairDataAttribute(entry.UserItemAttributes, DataManager.PLAYERLASTPLAYED, "").Length > 0);

        // The battle is left without a result. Juniper must be locked all the same, so the rest
        // doesn't depend on a victory or defeat.
        HubStage.Hub.SetState(HubState.MAIN);
        Run.WaitUntil(() => Run.IsSceneReady("Hub") && Finder.OfType<UiMainHub>() != null);
        GoToBattle();
        Run.WaitUntil(static () => FindAlly("Juniper Moss")._LockWidget.pVisible);
        // Hazel didn't fight, so she stays available.
        Assert.False(FindAlly("Hazel Inkwell")._LockWidget.pVisible);

        static UiPreBattleAllyDetails FindAlly(string name) => Finder.AllOfType<UiPreBattleAllyDetails>().Single(row => row._Name.pText == name);
    }

    /// <summary>A stranger who helped in a battle is invited after the victory and accepts in time.</summary>
    [Fact]
    public void An_ally_becomes_a_friend_after_the_victory()
    {
        // Otherwise the game would choose an ally of the story.
        GameData.pInstance!._LandData[0]._DifficultyLevels[0]._Levels[0]._AllyType = AllyType.USER;
        GoToBattle();
        // Rows without a suggested player give null here and are passed over, as are the two named
        // players.
        UiPreBattleAllyDetails stranger = Finder.AllOfType<UiPreBattleAllyDetails>().First(
            static row => row.pSuggestFriend?.userDisplayName is not (null or "Winnie Wordsworthy" or "Casper Comma"));
        string name = stranger._Name.pText;
        Run.WaitUntil(() => stranger.pCharacter is not null);
        // An ally may be chosen already, and a tap would then take the choice back.
        if (!stranger._Toggle.pChecked)
        {
            Run.Hand.Tap(stranger._Toggle);
        }
        Run.Tap("Battle");
        Run.WaitUntil(static () => BattleManager.pInstance != null && BattleManager.pInstance.pBattle.Guard.IsFighting);
        Run.End(isWon: true);
        Run.Hand.Tap(Run.WaitForVictory()._OkBtn);
        UiBuddyInvitePopup invitePopup = stage.WaitFor<UiBuddyInvitePopup>();
        Run.SaveScreenshot("friend after victory");
        Assert.Equal(name, invitePopup._ProfileName.pText);
        Run.WaitUntil(() => invitePopup._WumbleContainer.pVisible);

        // The first invitation fails on purpose. The button must stay usable afterwards, so that
        // the second try can succeed from the same popup.
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "AddBuddy"));
        Run.Hand.Tap(invitePopup._BtnInvite);
        Run.Hand.Tap(stage.WaitFor<UIGenericDB>()._BtnOK!);
        Assert.Equal(WidgetState.INTERACTIVE, invitePopup._BtnInvite.pState);
        Run.Backend.Faults.Clear();
        Run.Hand.Wait(0.5f);
        Run.Hand.Tap(invitePopup._BtnInvite);
        UIGenericDB answer = stage.WaitFor<UIGenericDB>();
        Assert.Equal(GameData.pInstance._FriendAddedTxt.GetLocalizedString(), answer._TxtDialog!.pText);
        Run.Hand.Tap(answer._BtnOK!);
        // The word "or" belongs to the pattern, so the scene has to be ready for either of the two
        // states.
        Run.WaitUntil(() => Run.IsSceneReady("Hub") && HubStage.Hub.pState is HubState.MAIN or HubState.LEVEL_SELECTION);

        // Gives the stranger time to accept; the list is then loaded anew through the hub.
        Run.SkipTime(TimeSpan.FromHours(2));
        GoHome();
        Open();
        Assert.Equal((false, false, true), GetVisibleButtons(name));
        // The battle has brought a new level, and with it room for one more friend.
        Assert.Equal("2/16", Screen._FriendsListSize.pText);
    }

    /// <summary>
    /// The letter is checked in a fixed order: first the addresses, then the name, then bad words
    /// in it. Each refusal shows one message and leaves the letter open.
    /// </summary>
    [Fact]
    public void Invitation_letters_are_checked_and_saved()
    {
        Open();
        Run.Tap("BtnAddFriends");
        Run.Hand.Wait(0.5f);
        Run.Tap("Invite");
        UIInviteFriends letter = stage.WaitFor<UIInviteFriends>();
        Run.SaveScreenshot("letter");
        Run.Hand.Tap(letter._BtnOk);
        ConfirmMessage(letter._EnterEmailsError.GetLocalizedString());
        // Three entries: a good address, a blank one that is passed over without a message, and
        // one that is no address.
        Fill(letter._EmailIdsEditBox, "fern@example.org, , nowhere");
        Run.Hand.Tap(letter._BtnOk);
        ConfirmMessage(letter._EnterNameError.GetLocalizedString());
        Fill(letter._PlayerNameEditBox, "f u c k");
        Run.Hand.Tap(letter._BtnOk);
        ConfirmMessage(letter._BadPhraseUse.GetLocalizedString());
        // A refused name is emptied, but the addresses stay, so the player needn't type them
        // again.
        Assert.Equal((true, "", "fern@example.org, , nowhere"), (letter.pVisible, letter._PlayerNameEditBox.pText, letter._EmailIdsEditBox.pText));
        Fill(letter._PlayerNameEditBox, "Robin");
        Run.Hand.Tap(letter._BtnOk);
        Run.SaveScreenshot("letter sent");
        string folder = Runtime.Current.UserFolder.Root;
        ConfirmMessage($"Your letter to fern@example.org is ready for you to send. It waits in this folder:\n{folder}");
        // The good address is handled although another one is wrong; each gets a message of its
        // own, in the order of the list.
        ConfirmMessage("“nowhere” is no email address. Is every sign right?");
        // The wrong address doesn't keep the letter open once the good one has been written to.
        Run.WaitUntil(static () => Finder.OfType<UIInviteFriends>() == null);

        Run.Tap("Invite");
        letter = stage.WaitFor<UIInviteFriends>();
        // The capital letter shows that known addresses are compared regardless of case, while the
        // message repeats what was typed.
        Fill(letter._EmailIdsEditBox, "Fern@example.org");
        Fill(letter._PlayerNameEditBox, "Robin");
        Run.Hand.Tap(letter._BtnOk);
        ConfirmMessage($"You have written to Fern@example.org before. Look for that letter in this folder:\n{folder}");
        Run.Hand.Wait(0.5f);
        Assert.True(UI._GlobalExclusiveUI == null);

        void Fill(UIEditBox box, string text)
        {
            Run.Hand.Tap(box);
            Run.Hand.Type(text);
            Run.Hand.Wait(0.2f);
        }

        // Compares the whole text. The wait after the tap lets the message close, so that the next
        // call doesn't find the same one again.
        void ConfirmMessage(string text)
        {
            UIGenericDB message = stage.WaitFor<UIGenericDB>();
            Assert.Equal(text, message._TxtDialog!.pText);
            Run.Hand.Tap(message._BtnOK!);
            Run.Hand.Wait(0.2f);
        }
    }

    [Fact]
    public void The_profile_shows_the_player_with_all_creatures()
    {
        // Added before the profile opens, because turning the page below needs another creature to
        // show.
        CommonInventoryData.pInstance.AddItem(17005);
        UserRankData.AddPoints(60);
        Run.PassNotices();
        Run.Hand.Wait(1f);
        Run.Tap("BtnProfile");
        UIPlayerProfile profile = stage.WaitFor<UIPlayerProfile>();
        Run.SaveScreenshot("profile");
        UserRank rank = UserRankData.GetUserRankByValue(60), next = UserRankData.GetNextRank(rank.RankID);
        // The bar counts from the start of the current rank. If that rank began at 50 points and
        // the next at 80, 60 points would read "10/30". This relies on a player who starts without
        // points.
        Assert.Equal(($"{rank.RankID}", $"{60 - rank.Value}/{next.Value - rank.Value}"), (profile._PlayerLevel.pText, profile._XpProgressBar!.pText));
        Assert.Equal(rank.Name, profile._PlayerLevel.FindWidget("RankName")!.pText);
        string firstCreature = profile._WumbleName.pText;
        Run.Hand.Tap(profile._UIPlayerWumblesMenu.Get<PageFlip>()!._Next!);
        Run.Hand.Wait(1f);
        Run.SaveScreenshot("profile next");
        // The name must follow the page that was turned, and not stay with the first creature.
        Assert.NotEqual(firstCreature, profile._WumbleName.pText);
        Run.Hand.Tap(profile._WumbleAbilityList[0]);
        UiSpecialAbilityPopup abilityPopup = stage.WaitFor<UiSpecialAbilityPopup>();
        Run.SaveScreenshot("profile ability");
        Run.Hand.Tap(abilityPopup._BackButton!);
        Run.Hand.Wait(0.5f);
        Run.Hand.Tap(profile._BackButton!);
        Run.Hand.Wait(0.5f);
        Assert.True(UI._GlobalExclusiveUI == null);
    }

    [Fact]
    public void A_stranger_can_be_invited_from_the_profile()
    {
        Run.PassNotices();
        // This player has not created a creature yet.
        UIPlayerProfile.DisplayPlayerProfile("c098563f-7e9a-58d9-9dcf-95db57bae5f0");
        UIPlayerProfile profile = stage.WaitFor<UIPlayerProfile>();
        Run.WaitUntil(() => profile._PlayerName.pText == "Dot Ellipsis");
        Run.SaveScreenshot("profile of a stranger");
        // The first request is lost. The profile must stay open behind the message, with a button
        // that can be tapped again.
        Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "AddBuddy"));
        Run.Hand.Tap(profile._BtnAddFriend);
        Run.WaitUntil(static () => Newcomer.FindMessageButton() != null);
        Run.SaveScreenshot("profile lost");
        Run.Backend.Faults.Clear();
        Run.Hand.Tap(Newcomer.FindMessageButton()!);
        Run.Hand.Wait(1f);
        Run.Hand.Tap(profile._BtnAddFriend);
        UIGenericDB answer = stage.WaitFor<UIGenericDB>();
        // After a successful request the button disappears, so the same player can't be asked
        // twice from here.
        Assert.Equal((GameData.pInstance!._FriendAddedTxt.GetLocalizedString(), false), (answer._TxtDialog!.pText, profile._BtnAddFriend.pVisible));
        Run.Hand.Tap(answer._BtnOK!);
        // The client's own list must know the new status at once, without a visit to the friends
        // screen.
        Assert.Equal(BuddyStatus.PendingApprovalFromOther, BuddyList.pInstance!.GetBuddyStatus("c098563f-7e9a-58d9-9dcf-95db57bae5f0"));
    }

    [Fact]
    public void A_refused_request_is_not_sent_again_from_the_same_profile()
    {
        Run.PassNotices();
        // A player whose friends list is full, so the server refuses the request.
        const string Popular = "38535732-af3e-5f48-a044-a8cd02c21f93";
        UIPlayerProfile.DisplayPlayerProfile(Popular);
        UIPlayerProfile profile = stage.WaitFor<UIPlayerProfile>();
        Run.WaitUntil(() => profile._BtnAddFriend.pVisible);
        Run.Hand.Tap(profile._BtnAddFriend);
        UIGenericDB answer = stage.WaitFor<UIGenericDB>();
        Assert.Equal(GameData.pInstance!._FriendFriendsListFullTxt.GetLocalizedString(), answer._TxtDialog!.pText);
        Run.Hand.Tap(answer._BtnOK!);
        // A refusal leaves the button visible but disabled, unlike success, which hides it, and
        // unlike a lost request, which can be repeated.
        Assert.Equal((true, WidgetState.DISABLED), (profile._BtnAddFriend.pVisible, profile._BtnAddFriend.pState));
    }

    /// <summary>A row that is reused at the other end of the list must show its new friend, even if data of the previous one arrives late.</summary>
    [Fact]
    public void Reused_rows_show_the_right_friends_after_scrolling()
    {
        string player = UserInfo.pInstance!.UserID;
        const string Popular = "38535732-af3e-5f48-a044-a8cd02c21f93";
        // Gives the player the same friends as the popular one, enough to make the list scroll.
        // The last condition keeps the player from becoming a friend of themselves.
        Run.Backend.State.Execute(
            $"""
            INSERT OR REPLACE INTO friend (user, other, status, since)
            SELECT {player}, other, 3, 0 FROM friend WHERE user = {Popular} AND other <> {player}
            """);
        // Requests for the creatures fail while the screen opens. The wait below is met only if a
        // row gets its creature after the fault is cleared.
        Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "GetKeyValuePairByUserID"));
        Open();
        Run.Backend.Faults.Clear();
        Run.WaitUntil(static () => Finder.AllOfType<UIFriendDetails>().Any(static row => row._PlayerWumble.pVisible));
        Run.SaveScreenshot("friends many");
        Vector2 listCenter = Screen._UIFriendsMenu._ViewPortRectTransform!.WorldRect.Center;
        // Six drags of 500 units move the list far enough for rows to leave at one end and be used
        // again at the other.
        for (int i = 0; i < 6; i++)
        {
            Run.Hand.Drag(listCenter, listCenter + new Vector2(0f, 500f), 4);
        }
        // Leaves time for late answers about earlier friends, which must not end up in a reused
        // row.
        Run.Hand.Wait(3f);
        Run.SaveScreenshot("friends many below");
        // Rows without a friend are spare and have nothing to compare.
        foreach (UIFriendDetails row in Screen._UIFriendsMenu.pChildWidgets.Cast<UIFriendDetails>().Where(static row => row.pBuddy is not null))
        {
            Brindlemoor.BuddyData friendData = UIFriends.pBuddyDatas[row.pBuddy!.UserID];
            Assert.Equal((row.pBuddy.DisplayName, friendData.pActiveWumble is not null), (row._PlayerName.pText, row._PlayerWumble.pVisible));
            // The level is loaded separately from the name, so it is checked to belong to the same
            // friend.
            Assert.Equal(row.pBuddy.UserID, row.pPlayerLevel?.UserID.ToString());
        }
    }

    [Fact]
    public void A_failed_request_shows_a_message_and_changes_nothing()
    {
        // With room for one friend, Hazel already fills the list and Barnaby can't be accepted. No
        // message opens in this case; the row shows a note that goes away by itself.
        GameData.pInstance!._FriendsListInitialCap = 1;
        Open();
        Run.Hand.Tap(FindRow("Barnaby Quill")._BtnAdd!);
        Run.Hand.Wait(0.3f);
        Run.SaveScreenshot("friends full");
        Assert.Equal(GameData.pInstance._FriendsListFullTxt.GetLocalizedString(), FindRow("Barnaby Quill")._AniFriendFullRAdd!.pText);
        Run.WaitUntil(static () => !FindRow("Barnaby Quill")._AniFriendFullRAdd!.Owner.IsActive);

        GameData.pInstance._FriendsListInitialCap = 15;
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "ApproveBuddy"));
        Run.Hand.Tap(FindRow("Barnaby Quill")._BtnAdd!);
        UIGenericDB message = stage.WaitFor<UIGenericDB>();
        Run.SaveScreenshot("friends lost");
        Run.Hand.Tap(message._BtnOK!);
        // Barnaby's request must still be open after the error, or the second try below would have
        // no button to tap.
        Assert.Equal((true, true, false), GetVisibleButtons("Barnaby Quill"));
        Run.Backend.Faults.Clear();
        Run.Hand.Wait(0.5f);
        Run.Hand.Tap(FindRow("Barnaby Quill")._BtnAdd!);
        Run.WaitUntil(static () => GetVisibleButtons("Barnaby Quill") == (false, false, true));
    }

    /// <summary>The player gets a message about the lost connection and stays on the screen with the data that is there.</summary>
    [Fact]
    public void A_lost_connection_keeps_the_friends_screen_open()
    {
        // The list request is lost, yet both names must appear, from data that the client already
        // has.
        LoseConnection("GetBuddyList", () =>
        {
            Run.PassNotices();
            Run.Tap("Friends");
        });
        Assert.Equal("Barnaby Quill, Hazel Inkwell", ReadNames(Screen._UIFriendsMenu));
        // Later actions reach the server, and no further message appears.
        Run.Hand.Tap(FindRow("Barnaby Quill")._BtnAdd!);
        Run.WaitUntil(static () => GetVisibleButtons("Barnaby Quill") == (false, false, true));
        Run.Hand.Wait(1f);
        Assert.Null(Newcomer.FindMessageButton());
        // Name and creature must show even though the profile request is lost.
        LoseConnection("GetUserProfile", () => Run.Hand.Tap(FindRow("Hazel Inkwell")._PlayerName));
        UIPlayerProfile profile = stage.WaitFor<UIPlayerProfile>();
        Assert.Equal(("Hazel Inkwell", "Cinders"), (profile._PlayerName.pText, profile._WumbleName.pText));
        Run.Hand.Tap(profile._BackButton!);
        Run.Hand.Wait(0.5f);
        // This error isn't passed through LoseConnection, because no message is expected: the
        // profile opens and says in its own line that the creatures are missing.
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetKeyValuePairByUserID"));
        Run.Hand.Tap(FindRow("Hazel Inkwell")._PlayerName);
        profile = stage.WaitFor<UIPlayerProfile>();
        Run.SaveScreenshot("profile lost");
        Assert.Equal((true, "The creatures have been lost in the post."), (profile._NoWumblesLine!.pVisibleInHierarchy, profile._NoWumblesLine.pText));
        Run.Backend.Faults.Clear();
        Run.Hand.Tap(profile._BackButton!);
        Run.Hand.Wait(0.5f);

        LoseConnection("GetFriendCode", () => Run.Tap("BtnAddFriends"));
        // The request arrives but its response is lost. On the second try, the player is told that the request was already sent.
        Type("moss");
        LoseConnection("AddBuddyByFriendCode", () => Run.Hand.Tap(Screen._BtnSubmitBuddyCode), FaultKind.CutOff);
        // The server has the request, but the client got no answer and so must not show it as
        // pending yet.
        Assert.Equal("", ReadNames(Screen._UIPendingRequestsMenu));
        SendRequest("moss", Screen._AlreadyAddedFriendCodeTxt);
        // The refusal of the second try also makes the client show the request that had arrived
        // before.
        Run.WaitUntil(static () => ReadNames(Screen._UIPendingRequestsMenu) == "Juniper Moss");

        Run.Tap("Invite");
        UIInviteFriends letter = stage.WaitFor<UIInviteFriends>();
        letter._EmailIdsEditBox.pText = "fern@example.org";
        letter._PlayerNameEditBox.pText = "Robin";
        LoseConnection("SendFriendInvite", () => Run.Hand.Tap(letter._BtnOk));
        // The letter keeps its entries after the lost request, so a second tap is enough.
        Run.Hand.Tap(letter._BtnOk);
        Assert.StartsWith("Your letter to fern@example.org is ready", stage.WaitFor<UIGenericDB>()._TxtDialog!.pText);

        // Runs the action with a fault on one method and closes the message that follows; an
        // action that brings no message would leave the wait unmet. The fault is cleared before
        // the tap on OK, so later requests get through. The last check makes sure that one lost
        // request doesn't bring a second message.
        void LoseConnection(string method, Action action, FaultKind kind = FaultKind.HangUp)
        {
            Run.Backend.Faults.Add(new Fault(kind, method));
            action();
            Run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
            Run.Backend.Faults.Clear();
            Run.Hand.Tap(Newcomer.FindMessageButton()!);
            Run.Hand.Wait(1f);
            Assert.Null(Newcomer.FindMessageButton());
        }
    }

    /// <summary>
    /// Goes from the hub to the choice of allies for the first level of the first land, and stops
    /// there: the caller picks an ally and taps "Battle".
    /// </summary>
    private void GoToBattle()
    {
        GoHome();
        LandData land = GameData.pInstance!._LandData[0];
        Run.Tap("World");
        stage.WaitFor<UiWorldMap>();
        Run.Tap(land._Name);
        UiLevelSelect levels = stage.WaitFor<UiLevelSelect>();
        // The level buttons are made after the screen appears, so the tap on a level has to wait
        // for them.
        Run.WaitUntil(() => levels._Menu.pChildWidgets.Count > 0);
        Run.Tap(land._DifficultyLevels[0]._Levels[0]._Name);
        Run.Hand.Wait(0.5f);
        Run.Tap("Go");
        stage.WaitFor<UiPreBattle>();
        stage.WaitFor<UICharacterInventory>();
    }

    private void GoHome()
    {
        // The bottom bar can be missing while the hub is still loading, for instance after a
        // battle.
        Run.WaitUntil(static () => HubStage.Hub.pBottomHud != null);
        Run.Hand.Tap(((UiMainBottomHUD)HubStage.Hub.pBottomHud!)._Main);
        stage.WaitFor<UiMainHub>();
        // Notices may cover the hub and would catch the next tap.
        Run.PassNotices();
    }

    /// <summary>
    /// Types behind whatever the box already holds; SendRequest empties it first for that reason.
    /// </summary>
    private void Type(string code)
    {
        Run.Hand.Tap(Screen._BuddyCode);
        Run.Hand.Type(code);
        Run.Hand.Wait(0.2f);
    }

    /// <summary>Sends a friend request by code and checks the message that follows.</summary>
    private void SendRequest(string code, LocaleString answer)
    {
        // Without this, the first code would follow the "mos" that was typed before it.
        Screen._BuddyCode.pText = "";
        Type(code);
        Run.Hand.Tap(Screen._BtnSubmitBuddyCode);
        UIGenericDB message = stage.WaitFor<UIGenericDB>();
        // The box must be empty again after sending, whether the code was accepted or refused.
        Assert.Equal((answer.GetLocalizedString(), ""), (message._TxtDialog!.pText, Screen._BuddyCode.pText));
        Run.Hand.Tap(message._BtnOK!);
        Run.Hand.Wait(0.2f);
    }

    /// <summary>
    /// Sorts by height, topmost first, because reused rows needn't be stored in the order in which
    /// they are shown. Spare rows are left out, and a list without friends gives an empty text.
    /// </summary>
    private static string ReadNames(UiScrollMenu menu) =>
        string.Join(", ", menu.pChildWidgets.Cast<UIFriendDetails>()
            .Where(static row => row.pBuddy is not null)
            .OrderByDescending(static row => row.pRectTransform.AnchoredPosition.Y)
            .Select(static row => row._PlayerName.pText));

    /// <summary>
    /// Looks through the rows of all menus, pending requests included. It throws if no row or more
    /// than one has the name, so inside a wait the row must already exist.
    /// </summary>
    private static UIFriendDetails FindRow(string name) =>
        Finder.AllOfType<UIFriendDetails>().Single(row => row.pBuddy?.DisplayName == name);

    private static (bool Add, bool Reject, bool Remove) GetVisibleButtons(string name) =>
        (FindRow(name)._BtnAdd!.pVisible, FindRow(name)._BtnReject!.pVisible, FindRow(name)._BtnRemove!.pVisible);

    /// <summary>
    /// Has to start on the main page of the hub, where the "Friends" button is. It returns only
    /// after the loading sign is gone, so callers can read the rows at once.
    /// </summary>
    private void Open()
    {
        Run.PassNotices();
        Run.Tap("Friends");
        stage.WaitFor<UIFriends>();
        Run.WaitUntil(static () => Finder.ByName("PfUILoadingGears") == null);
        Run.Hand.Wait(0.5f);
    }
}
