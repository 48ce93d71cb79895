using ClientOnly.Scripting;
using Ombrel.Engine;

namespace Ombrel.Client.Tests.Scripting;

/// <summary>The names by which scripts know the host. Menus in the field use them, so none may go.</summary>
public sealed class VocabularyTests
{
    /// <summary>Below "Host", with what scripts use of them.</summary>
    private const string Classes = """
        AssetsFactory: Instance LoadDefaultAssetsAsync isAssetLoaded LoadAssetAsync GetFilePath UnloadAsset CancelLoad
        CaptureImage: StartCaptureImage SetRenderTexture SaveCaptureImage CoverWartermarkAndSave
        ChatServiceClient: SendMessage Abort ChatProgress ChatDone
        CrossPlatformAPI: SdkInitCallBack platformPlugins InstallApp SaveJpg Vibrate RestartApp Download GetFreeSpace GetEmulator
          CallFunWithArg CallActionWithArg ChannelSdkInit MsgReceiver RegisterSDKInit FireSKDInit TrackEvent StorageSetIntSync
          StorageGetIntSync StorageSetStringSync StorageGetStringSync StorageSetFloatSync StorageGetFloatSync StorageDeleteAllSync
          StorageDeleteKeySync StorageHasKeySync
        FightStatistics: Statistics
        GameGlobalSetting: DesignWidth DesignHeight MainCamera UICamera UIRoot OffsetHeight FightGmState SwitchServerWorldId GetSafeArea
          SetGmRecordState
        GmTools: Enabled IsInvincible UltraRapidFire ManualCameraSize
        HttpRequest: Instance Timeout RequestAsync RequestAsyncPOST LuaRequestAsync PingLuaRequestAsync Release
        InputManager: Instance AddListener RemoveListener RemoveListeners AddLuaListener RemoveLuaListener AddKeyPressListener
          RemoveKeyPressListener Active SetActive IsTouchOnUI TouchObject MoveTolerace ResetMoveTolerace touchPos uiCamera mainCamara
          roomCamera Destroy
        LuaCall: EnableAllLuaCall
        LuaToHost: AfterLogin Test TweenKill TweenRotate TweenLocalRotate TweenLocalRotateFast TweenLocalMove SwingObject
          KillTransformTween DoParaPath RecalculateSize GetRect IsRectsOverlapping SwithTroop SetTowerDefenceAutoSkill SetFrameRate
          GetHeroMaxAngle GetControlTroopHeroId GetRoleDataByCfgId IsPointAtShop AddPvpMonsterGroup FindMonstersByChapterId
          FindMonsterWayPoints GetTDWaveMonsterSpawnData GetTDWaveMonsterSpawnPointData
        MicroClient: Instance Start Stop IsFileInInternal Destroy BytesTotal BytesLoaded Enabled Pause DiskFullError
        MNetwork: Instance Connect ConnectLua Disconnect Timeout IsConnected SendMessage RegisterMessage UnregisterMessage
          RegisterMessageLua StartAcc StopAcc SetAccEnabled GetAccEnabled GetTcpAccEnabled OnUdpSocketDisconnected TulvoEnabledGlobally
          IsUsingAcc IsUsingAccTcp
        MoviePlayer: Url Muted Support ReadyToPlayCall OnPlayCompleted OnPlay Play Stop
        Performance: FrameCount FPS Ping IcmpPing NetUsage Seed DungeonId DungeonType Revision IsLowEndDevice AutoQualitySettings
          IcmpPingHost IcmpPingIp IsLocalMode
        SkeletalForUI: Create Play SetGrey SetCompleteCallback
        SwitchServer: Instance Data Switch Destroy
        TransformUtils: NotchFit ChangeTransformLayer LocalToWorldPos WorldPosToUIPos ScreenPointToUIPos WorldToScreen
          RectContainsScreenPos CastTypeFix3ToV3
        Tween: TweenMove TweenMoveX TweenMoveY TweenLocalMove TweenLocalMoveX TweenLocalMoveY TweenScale TweenScaleX TweenScaleY
          TweenRotate TweenLocalRotate TweenPath TweenLocalPath TweenLocalJump TweenCameraSize TweenFade TweenAnchorMove TweenResize
          TweenColor TweenFadeImage TweenFill TweenImageFillAmount TweenIntNum TweenCustomIntNum TweenFloatNum TweenText
          TweenShakePosition TweenRotateAround To ToVector3 GetTweenToValue GetTweenToVector3Value TweenKill TweenPause TweenPlay
          TweenComplete TweenSequence TweenSequenceAppend TweenOnStart TweenOnPlay TweenOnUpdate TweenOnComplete TweenOnPause TweenOnKill
        UIFramework: Instance UI Localization AssetBridge UISubjoin Screen FSC QuitGame RestartGame
        VersionData: CDN1Avalible Current Remote Revision CDN Url Notice CompareVersion IsCompatible
        WechatUtils: IsWxPC m_PrivacySetting ScopeUserInfo ScopeUserFuzzyLocation ScopeWerun ScopeWritePhotosAlbum
          ScopeWxFriendInteraction ScopeGameClubData SetMiniGameRuntimePlatform GetUITopLeftCorner GetPrivacySetting ShowPrivacyWindow
          GetPrivilege GetUserInfo CreateUserInfoButton DestroyWXUserInfoButton SetSystemInfoSync StorageSetIntSync StorageGetIntSync
          StorageSetStringSync StorageGetStringSync StorageSetFloatSync StorageGetFloatSync StorageDeleteAllSync StorageDeleteKeySync
          StorageHasKeySync CreateGameClub CreateGameClubWechat CreateGameClubAliPay DestroyGameClub CleanFileCache GetAppBaseInfo
          GetMiniGameVersion GetSdkVersion
        """;

    /// <summary>What scripts get from the classes, from templates and from calls.</summary>
    private const string Objects = """
        AnimatorHelper: Play Stop GetAnimTime SetFrameEvent1 SetFrameEvent2 SetFrameEvent3
        AssetBridgeComponent: LoadAssetAsync OpenUI CloseUIForm SetOpenAllEventTrigger LoadMainFont GetMainFont LoadFont
          LoadLocalizationFile PlayUISound SoundMediator
        AssetLoadInfo: AssetName Asset UserData LoadId
        CampaignPlayerInfo: Name HeadId HeadUrl Title Bubble Province Server Power Heroes
        CenterOnChild: columnSpace centerSpeed correction slowTime onItemRender onCenter OnPageChanged StartDragCall OnDragCall
          EndDragCall Init GotoIndex SetCanvasGroup
        DragTrigger: SetLuaBeginDragAction SetLuaOnDragAction SetLuaEndDragAction
        FightSimulationComponent: SetCallBack SendLuaMsg SetMsgHandle SendMsg
        FightStoryProxy: SpawnMonster RemoveMonster GetRole RoleMoveToPos PlayEffect RemoveEffect PlayAnimation UpdateRolePos
          ChangeRoleColor SetCameraCulling SetRoleFightStoryLayer GetRoleRotation GetControlHero TDPauseGame CheckTDEnd TDHeroBirthTween
          TDStartSelectSoliderTween TDEndSelectSoliderTween TDAddSoliderTween TDDiYuHuoTween
        GroupData: HpForLua MaxHpForLua
        GuideProxy: SpawnSoldier SpawnRobot ForceNextSafeArea SetLeadSoliderCount SetTDGuide AddBuff RemoveBuff
        HoodleBehavior: hoodlePathData GenerateBall
        HostData: Address Ip Port LocalPort Ping IsSelected Success
        LocalizationComponent: CurrentLanguage GetString AddRowData SetLanguage ReadData
        MonsterData: CategoryForLua
        NoviceGuide: Init onGuideClick IsStopByStory effect raycast select
        ObservedHeroSkill: HeroId SlotIndex SkillId Cd MaxCd Anger
        ParticleClip: SetRenderType SetShader SetClip
        PointerEvent: SetMouseDownAction SetMousePressAction SetMouseUpAction
        RadarChartTexture: fillColor radius values SetValues SetColor
        RoleData: CareerForLua HpForLua MaxHpForLua ShieldForLua TDRecordMaxHpForLua
        RogueProxy: Register Unregister RemoveHeroDataDayRogueAbility GetCostCoin HaveFreeRecruit SetAbilityTargetPreview
          SetPreviewEnable
        ScreenComponent: AddDpiChangeEventListener
        ScrollGrid: itemPrefab margin IsColumn lessRowCountCenter rowSpace columnSpace SortItem OnMove onItemRender OnLineChanged
          OnStopCenter Init ResetCount SetLineChangeFunc GotoLine GotoLineByScrollCenter GotoLineByAutoCenter GoUp LineSpaceChange
        ScrollPage: PageCount OnPageChanged onItemRender OnPageDrag OnPageEndDrag Init GotoPage ResetVar
        ScrollPos: isColumn isFreeMove lastSize onItemRender Init GotoPos SetScrollRectChange
        ScrollView: poolSize defaultItemSize itemTemplate SetItemCountFunc SetItemSizeFunc SetUpdateFunc SetItemGetAndRecycleFunc
          UpdateData UpdateDataIncrementally ScrollTo
        SoundMediator: PlaySound PlayMapBGM StopSound BackgroundVolume
        StatisticsData: Index Power StandardPower Damage Hurt Heal
        TweenHandle: SetEase SetLoops SetAutoKill SetUnscaled SetRelative SetSpeedBased From OnComplete
        UiButton: SetButtonType SetClickInterval SetLongPressOnTime IsGuideUI SetEventTrigger SetLuaClickListener SetClickListener
          SetLuaDownListener SetLuaUpListener SetLuaLongPressListener SetLuaMoveListener SetLuaEnterListener SetLuaExitListener
          SetDownListener SetUpListener SetLongPressListener SetMoveListener SetEnterListener SetExitListener TriggerButtonClickEvent
          PlayUISound SetBtnGray RecoverBtn SetAllChildImgGray SetButtonStyle GetState GetStateObj IsDragList
        UiDictionary: AddValue RemoveValue Get SetActive Clear GetGameObject
        UiDropdown: SetRefreshDelegate SetLuaClickListener SetLuaDownListener SetLuaUpListener ResetCount Open Close SetTitle
          SetTitleIndex GetItem
        UiEventTrigger: OpenAllEventTrigger IsGuide onClickListener onDownListener onUpListener onLongPressListener onMoveListener
          onEnterListener onExitListener EnableClickListener EnableDownListener EnableUpListener EnableLongPressListener
          EnableMoveListener EnableEnterListener EnableExitListener CallLua HasCallBack GetCallBack ActiveCallBack Clean
        UiImage: SetImage DownloadImage CancelDownloadImage SetImageLoadCallBack GetCacheTextureAssetName StartDynamicLoadImage
          ClearDynamicLoadImage ReleaseBindAsset SetAlpha SetColor GetColorString CrossFadeAlpha SetCanvasGroupAlpha SetMaterial
          RestoreMaterial SetMaterialParameterFloat SetFillAmount DoFillAmount SetImageNativeSize SetRaycastTarget SetParent
        UiInputField: OnChanageListenerUpdate OnChangeListenerEnd onClickListener SetText ChanageChracterLimit CopyString
          TriggerClickEvent GetSplitName SetStringToCharNum SetVertical IsBytesFull IsBytesFullPro
        UiItemCell: dataIndex LocalizationTextList Init AddValue RemoveValue Get GetSize GetCellWidth GetCellHeight PlayUISound
          SetCellSizeRefresh SetHorizontalLayoutGroupAlign SetVerticalLayoutGroupAlign AnimationRoot
        UiPanel: SetVisible PlayOpenAnim FadeIn Close PlayCloseAnim SetCanvasGroupAlpha Pause Resume SetLock PlayUISound
          SetLuaUIDestroyCallBack SetLuaUIDepthChangedCallBack SetOpenAnimStartCallBack SetOpenAnimEndCallBack SetLuaBackgrounpOnClick
          AddRedDot RemoveRedDot ClearAllRedDot AddFullScreenBgMask RemoveBackGroup SetBackGroupPosition AdaptiveNotchFit RefreshLayout
          CheckLocalization ClearAllEventTrigger ClearAllDynamicLoadImage SetPreprocessAssetFinishCallBack ResetPreprocessAsset
          AddValue RemoveValue Get
        UiRawImage: SetImage DownloadImage CancelDownloadImage SetImageLoadCallBack StartDynamicLoadImage ClearDynamicLoadImage
          ReleaseBindAsset SetAlpha SetColor SetImageNativeSize SetRaycastTarget SetMaterial RestoreMaterial SetMaterialParameterFloat
          SetCanvasGroupAlpha SetParent
        UiScrollRect: verticalSize horizontalSize IsCanDrag vector2 SetContenPosChanageDelegate SetRollEndDelegate IsContentFull
          GetVerticalNormalizedPosition SetNormalizedPosition GetViewWithContent
        UiScrollView: InitList ResetCount AddItemToLast RefreshCellView RefreshItemByItemIndex RefreshAllCell RefreshCellByDataIndex
          GoToIndex SetSelectIndex GetSelectIndex GetCount GetShowCount GetCurListCell GetListCell GetShownItemByIndex
          SetListPreName SetListPreDataPadding ResetListView OnItemSizeChanged SetStopUpdate GetVerticalNormalizedPosition
          GetScrollRectPosY GetContentPositionX GetContentPositionY IsContentFull SetScrollRectEnabled StopMove ResetForceMove
          SetLoopList SetMaxItemCount SetPageCount GetPage GetMoveingPage OnPageChanage RestartRoll SetRollStopIndex SetRefreshDelegate
          SetLuaRecycleItemDelegate SetPreprocessFilishCallBack SetAssetLoadFinishCallLua SetLuaClickListener
        UiSlider: onChangeListener onBeginDragListener onEndDragListener SetValue GetValue SetMaxValue SetMinValue GetHandle
          GetFillRectImg PlayUISound DoValue StopValue
        UiText: SetText GetText SetLocalizationText SetTextSize SetAlignment SetTextAlignMent SetFont JumpToNumber SetColor
          SetColorOutline GetColorString GetPosAtText SetMaterial RestoreMaterial CopyString CheckLocalization SetLuaClickListener
          SetOnLinkClick SetOffLinkClick SetOnLinkDown SetLinkColor
        UiToggle: ResetState SetOn SetLuaChangeListener SetChangeListener SetLuaClickListener IsGuideUI EventTrigger ToggleText
        UiToggleGroup: SetSelectToggle
        UIImage: SetSprite fileName
        UISubjoinComponent: LoadUISubjoin RemoveUISubjoin ReleaseAll
        UISubjoinEffectLogic: Get Init SetOrder RestoreOrder Replay
        UISubjoinRedDotLogic: Init SetStyle GetRedDot GetNew
        UISubjoinSkeletalLogic: Init Play SetCompleteCallback SetGrey
        """;

    private static readonly ILookup<string, Type> Types =
        new[] { typeof(LuaRuntime), typeof(HostLuaBridge), typeof(SceneObject) }.SelectMany(static type => type.Assembly.GetExportedTypes())
            .ToLookup(static type => type.Name);

    [Fact]
    public void EveryNameIsThere()
    {
        Assert.Equal([], Missing(Classes).Concat(Missing(Objects)));
        using var lua = new LuaRuntime();
        foreach (Type type in HostFunctions.Classes)
            lua.Publish(type);
        foreach ((string name, string[] _) in Read(Classes))
            lua.Run($"assert(Host.{name}, '{name}')", "=test");
    }

    private static IEnumerable<string> Missing(string vocabulary) =>
        from entry in Read(vocabulary)
        from member in entry.Members
        where !Types[entry.Class].Any(type => type.GetProperty(member) != null || type.GetField(member) != null
            || new HostType(type, isStatic: true).FindMethods(member) != null || new HostType(type, isStatic: false).FindMethods(member) != null)
        select $"{entry.Class}.{member}";

    private static IEnumerable<(string Class, string[] Members)> Read(string vocabulary) =>
        from entry in vocabulary.Replace("\n  ", " ").Split('\n')
        let parts = entry.Split(": ")
        select (parts[0], parts[1].Split(' ', StringSplitOptions.RemoveEmptyEntries));
}
